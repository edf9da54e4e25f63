import QtQuick
import Tillora.Windows

// A labelled amount or quantity. The page keeps the value: it gives `text` and listens to changed.
WinLabeled {
    id: labeled
    property alias text: field.text
    property alias placeholderText: field.placeholderText
    property alias prefix: field.prefix
    property alias suffix: field.suffix
    signal changed(string text)
    signal submitted()
    AmountField {
        id: field
        width: parent.width
        label: labeled.label
        invalid: labeled.error !== ""
        onChanged: text => labeled.changed(text)
        onAccepted: labeled.submitted()
    }
}
