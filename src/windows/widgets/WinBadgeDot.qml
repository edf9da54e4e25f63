import QtQuick
import Tillora.Windows

// What a colour means, in a legend.
Row {
    id: entry
    property alias label: name.text
    property color color
    spacing: 6
    Rectangle {
        anchors.verticalCenter: parent.verticalCenter
        width: 10
        height: 10
        radius: 3
        color: "transparent"
        border.width: 2
        border.color: entry.color
    }
    Caption {
        id: name
        anchors.verticalCenter: parent.verticalCenter
    }
}
