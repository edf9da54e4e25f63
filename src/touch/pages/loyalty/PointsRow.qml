import QtQuick
import Tillora.Kit
import Tillora.Touch

// Points that came or went, below their day where that is another one than above.
Column {
    id: row
    required property var entry              // {title, detail, amount, sign, icon}
    property string heading
    width: parent?.width ?? 0
    Caption {
        visible: text !== ""
        topPadding: Space.medium
        text: row.heading
        Accessible.role: Accessible.Heading
    }
    Entry {
        x: -Space.large
        width: parent.width + 2 * Space.large
        enabled: false
        leads: false
        iconName: row.entry.icon
        text: row.entry.title
        detail: row.entry.detail
        Label {
            anchors.verticalCenter: parent?.verticalCenter
            text: row.entry.amount
            font: Type.strong
            color: row.entry.sign < 0 ? Colors.brandInk : Colors.ink
        }
    }
}
