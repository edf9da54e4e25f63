import QtQuick
import Tillora.Touch

// A labelled text of one or more lines. The page keeps the value: it gives `text` and listens to changed; in a form it may just name
// the `field`.
FormField {
    id: labeled
    property string text: at.text
    property string placeholderText
    property int lines: 1
    property alias prefix: line.prefix
    property alias suffix: line.suffix
    property alias validator: line.validator
    property alias font: line.font
    property int maximumLength: 32767
    property alias hints: line.inputMethodHints              // which keyboard opens
    property string clearLabel                               // without one nothing clears it
    property bool autofocus: false
    property int enterKey: Qt.EnterKeyDefault                // what the keyboard calls it
    signal changed(string text)
    signal accepted()                                        // by that key
    onActiveFocusChanged: if (activeFocus) (lines > 1 ? area : line).forceActiveFocus()

    function edit(text: string): void {
        at.set(text)
        changed(text)
    }

    TextField {
        id: line
        width: parent.width
        visible: labeled.lines === 1
        focus: labeled.autofocus
        label: labeled.label
        placeholderText: labeled.placeholderText
        maximumLength: labeled.maximumLength
        clearLabel: labeled.clearLabel
        text: labeled.text
        invalid: labeled.error !== ""
        EnterKey.type: labeled.enterKey
        onTextEdited: labeled.edit(text)
        onAccepted: labeled.accepted()
    }
    TextArea {
        id: area
        visible: labeled.lines > 1
        lines: labeled.lines
        maximumLength: labeled.maximumLength
        clearLabel: labeled.clearLabel
        label: labeled.label
        placeholderText: labeled.placeholderText
        text: labeled.text
        invalid: labeled.error !== ""
        onTextEdited: labeled.edit(text)
    }
}
