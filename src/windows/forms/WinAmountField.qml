import QtQuick
import Tillora.Windows

// A labelled amount or quantity, used like WinField.
WinLabeled {
    id: labeled
    property alias text: line.text
    property alias placeholderText: line.placeholderText
    property alias prefix: line.prefix
    property alias suffix: line.suffix
    property alias digits: line.digits
    property alias decimals: line.decimals
    property alias autofocus: line.focus
    signal changed(string text)
    signal submitted()
    function selectAll(): void { line.selectAll() }
    AmountField {
        id: line
        width: parent.width
        label: labeled.label
        text: labeled.at.text
        invalid: labeled.error !== ""
        onChanged: text => {
            labeled.at.set(text)
            labeled.changed(text)
        }
        onAccepted: {
            labeled.submitted()
            labeled.at.scope?.submitted()
        }
    }
}
