pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The day at a glance: what was sold, what is open, and what waits for somebody.
FocusScope {
    id: page
    required property string restaurantId
    property DeskBoard board: DeskBoard {
        onBilling: start => page.open("WinCounterPage", {start})
        onClosing: day => page.open("WinDayClosePage", {day})
    }
    readonly property bool wide: width >= 900
    function open(name: string, properties: var): void { (T.StackView.view as PageStack).open(name, properties) }

    WinBoard {
        anchors.fill: parent
        title: "Today"
        subtitle: page.board.date
        actions: [
            Button {
                id: saved
                visible: page.board.canBill
                icon.name: Icons.saved
                text: "Saved carts"
                contentItem: WinIconLabel {
                    partOfControl: true
                    icon: saved.icon.name
                    label: saved.text
                    CountBadge { count: page.board.savedCarts; size: 18 }
                }
                onClicked: page.board.openSavedCarts()
            },
            Button {
                visible: page.board.seesSales
                icon.name: Icons.closeDay
                text: "Close day"
                onClicked: page.board.closeDay()
            },
            Button {
                visible: page.board.canBill
                main: true
                icon.name: Icons.add
                text: "New bill"
                onClicked: WinShellScope.newBillWanted()
            }
        ]
        InfoBar {                            // in the way of every bill
            width: parent.width
            visible: message !== ""
            tone: Tint.Danger
            title: "Printer problem"
            message: page.board.printerProblem
            action: "Printers"
            onActed: WinShellScope.controller?.openSetting("printers")
        }
        GuestsBar {
            visible: message !== "" && !page.wide        // their card lies below the tables then
            orders: page.board.waitingOrders
            message: page.board.waiting
            onReviewed: page.board.reviewOrders()
        }
        WinFigures {
            least: 154
            figures: page.board.figures
        }
        Grid {                               // no layout: these keep the height that cards had before their rows came
            id: columns
            readonly property real room: width - spacing
            width: parent.width
            columns: page.wide ? 2 : 1
            spacing: Space.large
            Column {
                width: page.wide ? Math.round(0.6 * columns.room) : columns.width
                spacing: Space.large
                LiveOrders {
                    width: parent.width
                    board: page.board
                    onOpened: tableId => WinShellScope.opened("tables", "WinTablePage", {tableId})
                }
                RecentBills {
                    width: parent.width
                    board: page.board
                    onOpened: billId => WinShellScope.opened("orders", "WinBillDetailPage", {billId})
                    onAllWanted: WinShellScope.controller?.go("orders")
                }
            }
            Column {
                width: page.wide ? columns.room - Math.round(0.6 * columns.room) : columns.width
                spacing: Space.large
                GuestOrders { width: parent.width; board: page.board }
                ThisPc {
                    width: parent.width
                    board: page.board
                    onOpened: setting => WinShellScope.controller?.openSetting(setting)
                }
            }
        }
    }
}
