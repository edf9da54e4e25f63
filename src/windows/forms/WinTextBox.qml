import QtQuick
import Tillora.Windows

// Labelled text of several lines. The page keeps the value: it gives `text` and listens to changed.
WinLabeled {
    id: labeled
    property alias text: area.text
    property alias placeholderText: area.placeholderText
    property alias minLines: area.minLines
    property alias maxLines: area.maxLines
    signal changed(string text)
    onActiveFocusChanged: if (activeFocus) area.forceActiveFocus()
    TextArea {
        id: area
        width: parent.width
        label: labeled.label
        invalid: labeled.error !== ""
        onTextEdited: labeled.changed(text)
    }
}
