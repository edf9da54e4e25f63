import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What happened to a bill after it was saved; with `more`, a tap tells it.
Pressable {
    id: mark
    required property string iconName
    required property string title
    property int tone: Tint.Warning
    property string detail
    property string reason
    property string more
    readonly property color ink: tone === Tint.Danger ? Colors.danger : Colors.warning
    width: parent?.width ?? 0
    implicitHeight: words.height + 24
    visible: title !== ""
    enabled: more !== ""
    text: more === "" ? title : more
    background: Rectangle {
        radius: Size.radius
        color: mark.tone === Tint.Danger ? Colors.dangerSoft : Colors.warningSoft
    }
    Icon { x: 14; y: 14; name: mark.iconName; size: 18; color: mark.ink }
    Column {
        id: words
        x: 42
        y: 12
        width: parent.width - x - (link.visible ? link.width + 22 : 14)
        Label { width: parent.width; wrapMode: Text.Wrap; text: mark.title; font: Type.smallStrong; color: mark.ink }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: mark.detail; color: mark.ink }
        Label { width: parent.width; topPadding: 6; visible: text !== ""; wrapMode: Text.Wrap; text: mark.reason; font: Type.small; color: mark.ink }
    }
    Label {
        id: link
        anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
        visible: text !== ""
        text: mark.more
        font: Type.smallStrong
        color: mark.ink
        Accessible.ignored: true
    }
    FocusRing { shown: mark.visualFocus }
}
