import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The bills of a day, the chosen one beside them, and the tables that still run.
FocusScope {
    id: page
    required property string restaurantId
    property OrdersController orders: OrdersController {
        restaurantId: page.restaurantId
        keepsBill: page.bill.busy
    }
    property BillController bill: BillController {
        restaurantId: page.restaurantId
        billId: page.orders.shownBill
        onEditing: start => page.open("WinCounterPage", {start})
    }
    readonly property bool wide: width >= 960
    readonly property bool split: wide && !orders.running
    readonly property int billWidth: wide ? Math.min(500, Math.max(400, Math.round(0.38 * width))) : 0

    function open(name: string, properties: var): void { (T.StackView.view as PageStack).open(name, properties) }
    function find(): void {
        orders.running = false
        days.find()
    }

    Item {
        id: list
        anchors { left: parent.left; top: parent.top; bottom: parent.bottom; right: pane.left; margins: Space.page }
        WinPageHeader {
            id: header
            width: page.width - page.billWidth - 2 * Space.page      // also without the bill: "Bills" stays where "Running" was clicked
            title: "Orders"
            subtitle: page.orders.subtitle
            WinTabs {
                inHead: true
                tabs: [{value: true, text: page.orders.runningLabel}, {value: false, text: "Bills"}]
                selected: page.orders.running
                onChanged: value => page.orders.running = value
            }
        }
        Column {
            id: tools
            anchors { top: header.bottom; topMargin: Space.medium }
            width: parent.width
            visible: !page.orders.running
            spacing: Space.small
            DayBar {
                id: days
                width: parent.width
                orders: page.orders
                onSearchLeft: isDone => bills.goToFirst(isDone)
            }
            BillFilters {
                width: parent.width
                states: page.orders.states
                kinds: page.orders.kinds
                selected: page.orders.filter
                onChanged: filter => page.orders.filter = filter
            }
        }
        BillsTable {
            id: bills
            anchors { top: tools.bottom; topMargin: Space.small }
            width: parent.width
            height: Math.min(implicitHeight, note.y - Space.small - y)
            visible: !page.orders.running && count > 0
            bills: page.orders.bills
            narrowedBy: `${page.orders.search} ${page.orders.filter}`
            chosen: page.split ? page.orders.shownBill : ""
            onOpened: billId => {
                if (page.split)
                    page.orders.choose(billId)
                else
                    page.open("WinBillDetailPage", {billId})
            }
        }
        ProgressRing {
            anchors { horizontalCenter: parent.horizontalCenter; top: tools.bottom; topMargin: 80 }
            visible: !page.orders.running && page.orders.loading && bills.count === 0
        }
        WinEmpty {
            anchors { top: tools.bottom; topMargin: Space.small }
            width: parent.width
            visible: !page.orders.running && page.orders.isEmpty
            framed: true
            icon: Icons.orders
            title: page.orders.emptyTitle
            message: page.orders.whyEmpty
        }
        Caption {
            id: note
            anchors.bottom: parent.bottom
            width: parent.width
            visible: !page.orders.running
            wrapMode: Text.Wrap
            text: page.orders.loading && bills.count > 0 ? "Loading the other bills of this day…"
                                                         : "Bills saved on any device of this restaurant show up here. Older days load as you go back."
        }
        RunningOrders {
            id: running
            anchors { top: header.bottom; topMargin: Space.medium }
            width: parent.width
            height: Math.min(implicitHeight, parent.height - y)
            visible: page.orders.running && count > 0
            orders: page.orders.tables
            onOpened: tableId => page.open("WinTablePage", {tableId})
        }
        WinEmpty {
            anchors { top: header.bottom; topMargin: Space.medium }
            width: parent.width
            visible: page.orders.running && running.count === 0
            framed: true
            icon: Icons.tables
            title: "No running orders"
            message: "Tables with open KOTs show up here until they are billed."
        }
    }
    WinSidePane {
        id: pane
        anchors { top: parent.top; bottom: parent.bottom; right: parent.right }
        width: page.split ? page.billWidth : 0
        visible: page.split
        BillPane {
            anchors.fill: parent
            visible: page.bill.isThere
            bill: page.bill
            onCustomerWanted: page.open("WinCustomerPage", {customerId: page.bill.customerId})
        }
        WinEmpty {
            anchors.fill: parent
            visible: page.orders.shownBill === ""
            icon: Icons.receipt
            title: "No bill selected"
            message: "Pick a bill to see its details."
        }
    }
}
