import QtQuick
import Tillora.Touch

// A row as it will look once there is one: an example, or bars in place of words.
Rectangle {
    id: ghost
    required property string icon
    required property var example            // {title, detail} or null
    required property real wide              // how far the bars reach
    required property real narrow
    width: parent?.width ?? 0
    height: words.height + 24
    radius: Size.radius
    color: Colors.canvas
    border.color: Colors.divider
    Rectangle {
        id: tile
        x: 12
        anchors.verticalCenter: parent.verticalCenter
        width: 34
        height: 34
        radius: Size.radius
        color: ghost.icon !== "" ? Colors.brandSoft : Colors.line
        Icon {
            anchors.centerIn: parent
            name: ghost.icon
            size: 18
            color: Colors.brand
        }
    }
    Column {
        id: words
        anchors { left: tile.right; leftMargin: 12; right: parent.right; rightMargin: ghost.example ? 12 : 54; verticalCenter: parent.verticalCenter }
        height: Math.max(34, implicitHeight)
        Label {
            width: parent.width
            visible: ghost.example !== null
            text: ghost.example?.title ?? ""
            font: Type.smallStrong
            color: Colors.inkSoft
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            visible: ghost.example !== null
            text: ghost.example?.detail ?? ""
            font: Type.hint
            Accessible.ignored: true
        }
        Item { width: 1; height: 4; visible: ghost.example === null }
        Rectangle { width: parent.width * ghost.wide; height: 9; radius: 3; visible: ghost.example === null; color: Colors.line }
        Item { width: 1; height: 7; visible: ghost.example === null }
        Rectangle { width: parent.width * ghost.narrow; height: 7; radius: 3; visible: ghost.example === null; color: Colors.fill }
    }
    Rectangle {
        anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
        width: 30
        height: 9
        radius: 3
        visible: ghost.example === null
        color: Colors.line
    }
}
