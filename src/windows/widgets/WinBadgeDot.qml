import QtQuick
import Tillora.Windows

// What a colour means, in a legend.
Row {
    id: entry
    property alias label: name.text
    property color color
    property color fill: "transparent"
    spacing: 6
    Rectangle {
        anchors.verticalCenter: parent.verticalCenter
        width: 12
        height: 12
        radius: 3
        color: entry.fill
        border.width: 1
        border.color: entry.color
    }
    Caption {
        id: name
        anchors.verticalCenter: parent.verticalCenter
    }
}
