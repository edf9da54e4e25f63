import QtQuick
import Tillora.Kit
import Tillora.Touch

// A kind of file, beside the others.
Pressable {
    id: tile
    required property string iconName
    required property string detail
    property bool chosen: false
    implicitHeight: words.y + words.height + Space.medium
    Accessible.role: Accessible.RadioButton
    Accessible.checked: chosen
    Accessible.description: detail
    background: Rectangle {
        radius: Size.radius
        color: tile.chosen ? Colors.brandSoft : tile.down ? Colors.fill : Colors.raised
        border.width: tile.chosen ? 2 : 1
        border.color: tile.chosen ? Colors.focus : Colors.line
    }
    Icon { x: Space.medium; y: Space.medium; name: tile.iconName; color: tile.chosen ? Colors.brandInk : Colors.inkSoft }
    Icon {
        anchors { right: parent.right; top: parent.top; margins: Space.medium }
        name: Icons.check
        size: 18
        color: Colors.brandInk
        opacity: tile.chosen ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: Motion.reduced ? 0 : 150 } }
    }
    Column {
        id: words
        x: Space.medium
        y: 40
        width: parent.width - x - Space.small
        Label { width: parent.width; text: tile.text; font: Type.strong; color: tile.chosen ? Colors.brandInk : Colors.ink; Accessible.ignored: true }
        Label { width: parent.width; wrapMode: Text.Wrap; text: tile.detail; font: Type.hint; color: tile.chosen ? Colors.brandInk : Colors.muted; Accessible.ignored: true }
    }
    FocusRing { shown: tile.visualFocus }
}
