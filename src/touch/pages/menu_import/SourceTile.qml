import QtQuick
import Tillora.Kit
import Tillora.Touch

// A way to bring a menu in.
Pressable {
    id: tile
    required property string iconName
    required property string detail
    implicitHeight: words.y + words.height + 14
    Accessible.description: detail
    background: Rectangle {
        radius: 8
        color: tile.down || tile.hovered ? Colors.fill : Colors.raised
        border.color: Colors.line
    }
    Icon { x: 14; y: 14; name: tile.iconName; size: 24; color: Colors.brand }
    Column {
        id: words
        x: 14
        y: 48
        width: parent.width - 28
        spacing: 2
        Label { width: parent.width; wrapMode: Text.Wrap; text: tile.text; font: Type.strong; Accessible.ignored: true }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: tile.detail; Accessible.ignored: true }
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
