pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The bills of one day. Where there is little room, time and kind stand below the number.
CardSurface {
    id: card
    required property var bills          // a model of {billId, number, unsent, time, order, items, status, tone, cancelled, total}
    required property string chosen
    readonly property alias count: table.count
    property alias narrowedBy: table.narrowedBy
    readonly property bool wide: width >= 620
    signal opened(string billId)
    implicitHeight: table.implicitHeight + 2
    function goToFirst(opens: bool): void { table.goToFirst(opens) }

    component NumberCell: WinIconLabel {
        id: number
        property bool unsent: false
        font: Type.strong
        spacing: 6
        Icon {
            visible: number.unsent
            name: Icons.unsent
            size: 16
            color: WinPalette.textSecondary
            HoverHandler { id: pointer }
            Tip { text: "Not synced yet"; wanted: pointer.hovered }
        }
    }

    component StateCell: Item {              // its text stands below the name of the column
        required property string status
        required property int tone
        implicitHeight: badge.height
        WinBadge {
            id: badge
            x: -8
            text: parent.status
            tone: parent.tone
            plain: text === "Paid"
        }
    }

    component BillRow: TableRow {
        id: row
        required property string billId
        required property string number
        required property bool unsent
        required property string time
        required property string order
        required property int items
        required property string status
        required property int tone
        required property bool cancelled
        required property string total
        label: `Bill ${number}`
        selected: billId === card.chosen
        onClicked: card.opened(billId)
    }

    Table {
        id: table
        anchors { fill: parent; margins: 1 }
        columns: card.wide ? [{text: "Bill", flex: 8}, {text: "Time", flex: 6}, {text: "Order", flex: 15}, {text: "Items", flex: 4}, {text: "Status", flex: 9}, {text: "Total", flex: 6, right: true}]
                           : [{text: "Bill", flex: 5}, {text: "Status", flex: 3}, {text: "Total", flex: 2, right: true}]
        model: card.bills
        delegate: card.wide ? full : two
    }
    Component {
        id: full
        BillRow {
            id: bill
            NumberCell { width: Math.min(implicitWidth, bill.cells[0]?.width ?? 0); label: bill.number; unsent: bill.unsent }
            Label { text: bill.time; color: WinPalette.textSecondary }
            Label { text: bill.order }
            Label { text: bill.items; color: WinPalette.textSecondary }
            StateCell { status: bill.status; tone: bill.tone }
            WinAmount { text: bill.total; struck: bill.cancelled }
        }
    }
    Component {
        id: two
        BillRow {
            id: bill
            implicitHeight: 52
            Column {
                width: bill.cells[0]?.width ?? 0
                NumberCell { width: Math.min(implicitWidth, parent.width); label: bill.number; unsent: bill.unsent }
                Caption { width: parent.width; text: `${bill.time} · ${bill.order}` }
            }
            StateCell { status: bill.status; tone: bill.tone }
            WinAmount { text: bill.total; struck: bill.cancelled }
        }
    }
}
