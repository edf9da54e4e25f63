import QtQuick
import Tillora.Kit
import Tillora.Touch

// One way by which a code comes. It may have to wait for its turn.
Pressable {
    id: option
    required property string detail
    property bool recommended: false
    property string picture
    property string iconName
    property int wait: 0                     // seconds
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(64, words.height + 28)
    enabled: wait === 0
    opacity: enabled ? 1 : 0.5
    background: Rectangle {
        radius: Size.radius
        color: option.down ? Colors.fill : Colors.raised
        border.width: option.recommended ? 2 : 1.5
        border.color: option.recommended ? Colors.focus : Colors.line
    }
    Image {
        x: 14
        anchors.verticalCenter: parent.verticalCenter
        source: option.picture
        sourceSize { width: 32; height: 32 }
    }
    Icon {
        x: 16
        anchors.verticalCenter: parent.verticalCenter
        visible: name !== ""
        name: option.iconName
        size: 28
        color: Colors.inkSoft
    }
    Column {
        id: words
        anchors { left: parent.left; leftMargin: 60; right: end.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        spacing: 2
        Flow {
            width: parent.width
            spacing: Space.small
            Label { text: option.text; font: Type.strong; Accessible.ignored: true }
            Tag { text: option.recommended ? "Recommended" : ""; tone: Tint.Success }
        }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: option.detail }
    }
    Item {
        id: end
        anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
        width: 28
        height: 28
        Icon { anchors.centerIn: parent; visible: option.wait === 0; name: Icons.chevronRight; size: 18; color: Colors.quiet }
        WaitRing { visible: option.wait > 0; seconds: option.wait; of: 5 }
    }
    FocusRing { shown: option.visualFocus }
}
