import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A table or a bill: what it is, how it stands, its amount.
WinRow {
    id: row
    required property string title
    required property string detail
    required property string initials
    required property string badge
    required property int tone
    required property string amount
    required property bool struck
    implicitHeight: 52
    horizontalPadding: Space.small
    label: `${title}, ${detail}, ${badge} ${amount}`
    WinMonogram {
        id: monogram
        anchors.verticalCenter: parent.verticalCenter
        visible: text !== ""
        quiet: true
        text: row.initials
    }
    Column {
        anchors { left: parent.left; leftMargin: monogram.visible ? 44 : 0; right: state.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        Label {
            width: parent.width
            text: row.title
            font: Type.strong
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            text: row.detail
            Accessible.ignored: true
        }
    }
    WinBadge {
        id: state
        anchors { right: sum.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        width: visible ? implicitWidth : 0
        visible: text !== ""
        text: row.badge
        tone: row.tone
    }
    WinAmount {
        id: sum
        anchors { right: more.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        width: Math.max(72, implicitWidth)       // so that badges stand below each other
        text: row.amount
        struck: row.struck
        Accessible.ignored: true
    }
    Icon {
        id: more
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        name: Icons.chevronRight
        size: 12
        color: WinPalette.textTertiary
    }
}
