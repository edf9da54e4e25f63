import QtQuick
import Tillora.Kit
import Tillora.Touch

// A table where the floor is laid out.
Pressable {
    id: tile
    required property string tableId
    required property string name
    required property int seats
    required property bool busy              // it has a running order
    implicitHeight: 84
    text: `Edit table ${name}`
    Accessible.description: busy ? "Has a running order" : ""
    background: Rectangle {
        radius: 8
        color: tile.down || tile.hovered ? Colors.fill : Colors.raised
        border.color: Colors.line
    }
    Label {
        x: 10
        y: 8
        width: parent.width - 20
        wrapMode: Text.Wrap
        maximumLineCount: 2
        text: tile.name
        font: Type.strong
        Accessible.ignored: true
    }
    Icon { id: people; anchors { left: parent.left; bottom: parent.bottom; margins: 10 } visible: tile.seats > 0; name: Icons.customer; size: 13; color: Colors.muted }
    Caption { anchors { left: people.right; leftMargin: 3; verticalCenter: people.verticalCenter } visible: people.visible; text: tile.seats }
    Icon { anchors { right: parent.right; bottom: parent.bottom; margins: 10 } visible: tile.busy; name: Icons.orders; size: 15; color: Colors.brand }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
