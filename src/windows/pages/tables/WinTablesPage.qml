pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Every table of the restaurant, and the chosen one beside them.
FocusScope {
    id: page
    required property string restaurantId
    property string chosen
    readonly property bool wide: width >= 1100
    readonly property bool split: wide && chosen !== ""
    property TablesController floor: TablesController {
        restaurantId: page.restaurantId
        onOrdering: start => page.open("WinCounterPage", {start})
        onChosen: tableId => {
            if (page.wide)
                page.chosen = tableId
            else
                page.open("WinTablePage", {tableId})
        }
    }
    function open(name: string, properties: var): void { (T.StackView.view as PageStack).open(name, properties) }

    ScrollPane {
        anchors { left: parent.left; top: parent.top; bottom: parent.bottom; right: pane.left }
        margin: Space.page
        above: Space.page
        below: Space.page
        spacing: Space.large
        WinPageHeader {
            width: parent.width
            title: "Tables"
            subtitle: page.floor.subtitle
            Button {
                id: bookings
                visible: page.floor.canBill
                icon.name: Icons.bookings
                text: "Bookings and waitlist"
                contentItem: WinIconLabel {
                    partOfControl: true
                    icon: bookings.icon.name
                    label: bookings.text
                    CountBadge { count: page.floor.bookings; size: 18 }
                }
                onClicked: page.open("WinBookingsPage", {})
            }
            Button {
                visible: page.floor.canManage
                icon.name: Icons.grid
                text: "Sections and tables"
                onClicked: page.open("WinSectionsPage", {})
            }
        }
        WinChips {
            filters: true
            options: page.floor.filters
            selected: page.floor.filter
            onChanged: value => page.floor.filter = value
        }
        GuestsBar {
            orders: page.floor.waitingOrders
            message: page.floor.waiting
            onReviewed: page.floor.review()
        }
        Repeater {
            model: page.floor.sections
            FloorSectionTiles {
                chosen: page.split ? page.chosen : ""
                onOpened: tableId => page.floor.open(tableId)
            }
        }
        WinEmpty {
            width: parent.width
            visible: page.floor.isEmpty
            framed: true
            icon: Icons.tables
            title: "No tables yet"
            message: page.floor.canManage ? "Add your tables and areas (indoor, rooftop, AC hall) to take dine-in orders by table." : "Ask the owner to add the tables."
            action: page.floor.canManage ? "Add tables" : ""
            onActed: page.open("WinSectionsPage", {})
        }
    }
    WinSidePane {
        id: pane
        anchors { top: parent.top; bottom: parent.bottom; right: parent.right }
        width: page.split ? 440 : 0
        visible: page.split
        TableView {
            anchors.fill: parent
            embedded: true
            restaurantId: page.restaurantId
            tableId: page.chosen
            onMoved: tableId => page.chosen = tableId
            onClosed: page.chosen = ""
            onOrdering: start => page.open("WinCounterPage", {start})
        }
    }
}
