import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// An order or a supplier's bill: from whom and what, when, how much.
WinRow {
    id: row
    required property string purchaseKey
    required property string title
    required property string initials
    required property string state
    required property string summary
    required property string date
    required property string bill
    required property string total
    required property string items
    required property bool toPay
    property bool plain: false           // all rows wait to be paid: it needs no colour
    width: parent?.width ?? 0
    implicitHeight: 60
    horizontalPadding: Space.small
    label: Array.of(title, state, toPay ? "To pay" : "", date, total).filter(text => text !== "").join(", ")
    WinMonogram { id: tile; anchors.verticalCenter: parent.verticalCenter; size: 32; quiet: true; text: row.initials }
    Column {
        anchors { left: tile.right; leftMargin: Space.medium; right: when.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        Row {
            width: parent.width
            spacing: Space.small
            Label { width: Math.min(implicitWidth, parent.width - (due.visible ? due.width + parent.spacing : 0)); text: row.title; font: Type.strong }
            WinBadge { id: due; visible: row.toPay && !row.plain; implicitHeight: 20; text: "To pay"; tone: Tint.Danger }
        }
        Caption { width: parent.width; visible: text !== ""; text: row.summary }
    }
    Column {
        id: when
        anchors { right: sum.left; verticalCenter: parent.verticalCenter }
        width: 112
        Label { width: parent.width; text: row.date; color: WinPalette.textSecondary }
        Caption { width: parent.width; text: row.bill === "" ? row.state : `Bill ${row.bill}` }
    }
    Column {
        id: sum
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 88
        WinAmount { width: parent.width; text: row.total }
        Caption { width: parent.width; horizontalAlignment: Text.AlignRight; text: row.items }
    }
}
