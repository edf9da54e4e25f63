import QtQuick
import Tillora.Windows

// Labelled text of several lines, used like WinField.
WinLabeled {
    id: labeled
    property alias text: area.text
    property alias placeholderText: area.placeholderText
    property alias minLines: area.minLines
    property alias maxLines: area.maxLines
    property alias maximumLength: area.maximumLength
    signal changed(string text)
    TextArea {
        id: area
        width: parent.width
        label: labeled.label
        text: labeled.at.text
        invalid: labeled.error !== ""
        onTextEdited: {
            labeled.at.set(text)
            labeled.changed(text)
        }
    }
}
