import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// One booking, or somebody who waits for a table.
WinRow {
    id: row
    required property string bookingId
    required property string title
    required property string time
    required property string day
    required property string detail
    required property string status
    required property int tone
    required property bool late
    required property bool active
    label: `${title.replace(" · ", ", ")}, ${time}`
    implicitHeight: 56
    opacity: active ? 1 : 0.6
    Column {
        id: when
        width: 80
        anchors.verticalCenter: parent?.verticalCenter
        Label { width: parent.width; text: row.time; font: Type.strong; color: row.late ? WinPalette.dangerInk : WinPalette.text }
        Caption { width: parent.width; text: row.day }
    }
    Column {
        anchors { left: when.right; right: marks.left; rightMargin: Space.medium; verticalCenter: parent?.verticalCenter }
        Label { width: parent.width; text: row.title; font: Type.strong }
        Caption { width: parent.width; visible: text !== ""; text: row.detail }
    }
    Row {
        id: marks
        anchors { right: parent?.right; verticalCenter: parent?.verticalCenter }
        spacing: Space.small
        WinBadge { anchors.verticalCenter: parent.verticalCenter; visible: row.late; text: "Late"; tone: Tint.Danger }
        WinBadge { anchors.verticalCenter: parent.verticalCenter; text: row.status; tone: row.tone }
        IconButton { icon.name: Icons.more; text: "Booking actions"; onClicked: row.clicked() }
    }
}
