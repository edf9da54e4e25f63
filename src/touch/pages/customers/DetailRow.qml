import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One thing that is known about a customer. Held, it is copied.
Pressable {
    id: row
    required property var detail             // {icon, label, value, soon}
    property bool ruled: true
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(56, words.height + 18)
    text: detail.label
    Accessible.description: detail.value
    onPressAndHold: Clipboard.copy(row, detail.label, detail.value)
    Divider { x: 34; width: parent.width - x; visible: row.ruled }
    Icon { anchors.verticalCenter: parent.verticalCenter; name: row.detail.icon; color: Colors.muted }
    Column {
        id: words
        x: 34
        width: parent.width - x
        anchors.verticalCenter: parent.verticalCenter
        Caption { text: row.detail.label; Accessible.ignored: true }
        Row {
            width: parent.width
            spacing: Space.small
            Label {
                width: Math.min(implicitWidth, words.width - (tag.visible ? tag.width + Space.small : 0))
                wrapMode: Text.Wrap
                text: row.detail.value
                Accessible.ignored: true
            }
            Tag { id: tag; text: row.detail.soon; tone: Tint.Warning }
        }
    }
    FocusRing { shown: row.visualFocus; inside: true }
}
