import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// One booking, or somebody who waits for a table. What can be done most often stands on the row, the rest in its menu.
WinRow {
    id: row
    required property string bookingId
    required property string title
    required property string time
    required property string day
    required property string detail
    required property string phone
    required property string table
    required property string note
    required property string status
    required property int tone
    required property bool late
    required property bool active
    property string knownDay             // that of all rows: it isn't repeated
    property bool seats: false           // it is time to bring them to a table
    readonly property bool wide: width >= 820
    readonly property real place: Math.min(288, Math.round((width - when.width) * 0.3))         // of the second column, the same on all rows
    signal seated()
    label: `${title.replace(" · ", ", ")}, ${time}`
    implicitHeight: 56
    opacity: active ? 1 : 0.6
    Column {
        id: when
        width: 84
        anchors.verticalCenter: parent?.verticalCenter
        Label { width: parent.width; text: row.time; font: Type.strong; color: row.late ? WinPalette.dangerInk : WinPalette.text }
        Caption { width: parent.width; visible: row.day !== row.knownDay; text: row.day }
    }
    Column {
        id: who
        anchors { left: when.right; verticalCenter: parent?.verticalCenter }
        width: row.wide ? row.place - Space.medium : marks.x - x - Space.medium
        Label { width: parent.width; text: row.title; font: Type.strong }
        Caption { width: parent.width; visible: text !== ""; text: row.wide ? row.phone : row.detail }
    }
    Label {
        anchors { left: when.right; leftMargin: row.place; right: marks.left; rightMargin: Space.medium; verticalCenter: parent?.verticalCenter }
        visible: row.wide
        text: Array.of(row.table, row.note).filter(text => text !== "").join(" · ")
        color: WinPalette.textSecondary
    }
    Row {
        id: marks
        anchors { right: parent?.right; verticalCenter: parent?.verticalCenter }
        spacing: Space.small
        WinBadge { anchors.verticalCenter: parent.verticalCenter; visible: row.late; text: "Late"; tone: Tint.Danger }
        WinBadge { anchors.verticalCenter: parent.verticalCenter; text: row.status; tone: plain ? Tint.Neutral : row.tone; plain: row.tone === Tint.Info || !row.active }
        Item {                           // as wide on all rows, so that the badges stand in a column
            width: 64
            height: Space.control
            visible: row.seats
            Button { anchors.right: parent.right; visible: row.active; text: "Seat"; Accessible.name: `Seat ${row.title.replace(" · ", ", ")}`; onClicked: row.seated() }
        }
        IconButton { icon.name: Icons.more; text: "Booking actions"; onClicked: row.menuWanted(Qt.point(row.width, row.height)) }
    }
}
