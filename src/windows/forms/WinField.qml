import QtQuick
import Tillora.Windows

// A labelled line of text. The page keeps the value: it gives `text` and listens to changed.
WinLabeled {
    id: labeled
    property alias text: field.text
    property alias placeholderText: field.placeholderText
    property alias prefix: field.prefix
    property alias suffix: field.suffix
    property alias validator: field.validator
    property alias maximumLength: field.maximumLength
    property alias echoMode: field.echoMode
    property alias autofocus: field.focus
    signal changed(string text)
    signal submitted(string text)
    onActiveFocusChanged: if (activeFocus) field.forceActiveFocus()
    TextField {
        id: field
        width: parent.width
        label: labeled.label
        invalid: labeled.error !== ""
        onTextEdited: labeled.changed(text)
        onAccepted: labeled.submitted(text)
    }
}
