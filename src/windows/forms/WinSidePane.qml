import QtQuick
import Tillora.Windows

// What was chosen in a table, beside it. WinSplit has one.
Rectangle {
    default property alias content: area.data
    implicitWidth: 460
    color: WinPalette.card
    Divider {
        vertical: true
        height: parent.height
    }
    Item {
        id: area
        anchors { fill: parent; leftMargin: 1 }
    }
}
