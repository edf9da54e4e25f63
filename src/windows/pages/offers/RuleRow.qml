import QtQuick
import Tillora.Kit
import Tillora.Windows

// An offer, discount or charge: what it gives and when, and whether it is on.
WinRow {
    id: row
    required property string ruleId
    required property string name
    required property string iconName
    required property string sort
    required property string deal
    required property string when
    required property bool active
    signal turned(bool active)
    label: `${name}, ${sort}`
    implicitHeight: texts.height + 2 * Space.medium
    leftInset: Space.tiny                // it lights up inside its card
    rightInset: Space.tiny
    horizontalPadding: Space.medium
    WinThumb {
        id: tile
        anchors.verticalCenter: parent.verticalCenter
        opacity: row.active ? 1 : 0.5
        size: 40
        icon: row.iconName
        tone: row.active ? Tint.Success : Tint.Neutral
    }
    Column {
        id: texts
        anchors { left: tile.right; leftMargin: Space.medium; right: control.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        Row {
            width: parent.width
            spacing: Space.small
            Label {
                width: Math.min(implicitWidth, parent.width - badge.width - parent.spacing)
                text: row.name
                font: Type.strong
                color: row.active ? WinPalette.text : WinPalette.textTertiary
            }
            WinBadge {
                id: badge
                implicitHeight: 20
                text: row.sort
            }
        }
        Caption {
            width: parent.width
            topPadding: 2
            visible: text !== ""
            text: row.deal
        }
        Caption {
            width: parent.width
            topPadding: row.deal === "" ? 2 : 0
            text: row.when
        }
    }
    Switch {
        id: control
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        label: `${row.name} on`
        quiet: true
        value: row.active
        onChanged: active => row.turned(active)
    }
}
