import QtQuick
import Tillora.Kit
import Tillora.Touch

// Where a printer will stand once there is one.
Pressable {
    id: button
    required property string help
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(72, words.height + 28)
    Accessible.description: help
    background: DashedFrame {
        color: Colors.edge
        fill: button.down ? Colors.fill : Colors.raised
    }
    Icon {
        x: Space.large
        anchors.verticalCenter: parent.verticalCenter
        name: Icons.add
        size: 22
        color: Colors.brand
    }
    Column {
        id: words
        anchors { left: parent.left; leftMargin: 54; right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
        spacing: 2
        Label { width: parent.width; wrapMode: Text.Wrap; text: button.text; font: Type.strong; color: Colors.brand; Accessible.ignored: true }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: button.help }
    }
    FocusRing { shown: button.visualFocus }
}
