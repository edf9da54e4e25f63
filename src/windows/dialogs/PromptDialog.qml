import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks for a text and answers with it.
Dialog {
    id: dialog
    required property string label
    property string initial
    property string placeholderText
    property string message
    property string currency             // of an amount; else it is any text
    property int maxLines: 1
    property var check                   // takes the text; gives what is wrong with it, or ""
    property string error
    signal answered(var text)
    onConfirmed: {
        const text = (maxLines === 1 ? line.text : lines.text).trim()
        error = check ? check(text) : ""
        if (error === "") {
            answered(text)
            accept()
        }
    }
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: dialog.message
            color: WinPalette.textSecondary
        }
        WinLabeled {
            label: dialog.label
            error: dialog.error
            TextField {
                id: line
                width: parent.width
                visible: dialog.maxLines === 1
                focus: visible
                label: dialog.label
                prefix: dialog.currency
                text: dialog.initial
                placeholderText: dialog.placeholderText
                invalid: dialog.error !== ""
                onTextEdited: dialog.error = ""
                onAccepted: dialog.confirmed()
            }
            TextArea {
                id: lines
                width: parent.width
                visible: dialog.maxLines > 1
                focus: visible
                label: dialog.label
                text: dialog.initial
                placeholderText: dialog.placeholderText
                maxLines: dialog.maxLines
                minLines: Math.min(3, dialog.maxLines)
                invalid: dialog.error !== ""
                onTextEdited: dialog.error = ""
            }
        }
    }
}
