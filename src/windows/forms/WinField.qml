import QtQuick
import Tillora.Windows

// A labelled line of text. The page keeps the value: it gives `text` and listens to changed; in a form it may just name the
// `field`.
WinLabeled {
    id: labeled
    property alias text: line.text
    property alias placeholderText: line.placeholderText
    property alias prefix: line.prefix
    property alias suffix: line.suffix
    property alias validator: line.validator
    property alias maximumLength: line.maximumLength
    property alias echoMode: line.echoMode
    property alias autofocus: line.focus
    signal changed(string text)
    signal submitted(string text)
    TextField {
        id: line
        width: parent.width
        label: labeled.label
        text: labeled.at.text
        invalid: labeled.error !== ""
        onTextEdited: {
            labeled.at.set(text)
            labeled.changed(text)
        }
        onAccepted: {
            labeled.submitted(text)
            labeled.at.scope?.submitted()
        }
    }
}
