pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The floor of the restaurant, as it is now.
Place {
    id: place
    property TablesController floor: TablesController {
        restaurantId: place.home.restaurantId
        onOrdering: start => gate.pass({restaurantId: place.home.restaurantId, start})
        onChosen: tableId => Navigation.push("TablePage", {restaurantId: place.home.restaurantId, tableId})
    }
    property BillingGate gate: BillingGate {
        id: gate
        restaurantId: place.home.restaurantId
        onPassed: bill => Navigation.push("CounterPage", bill)
    }
    title: "Tables"
    subtitle: floor.subtitle
    actions: [
        IconButton {
            visible: place.floor.canBill
            icon.name: Icons.bookings
            text: "Bookings and waitlist"
            count: place.floor.bookings
            onClicked: Navigation.push("BookingsPage", {restaurantId: place.home.restaurantId})
        },
        IconButton {
            visible: place.floor.canManage
            icon.name: Icons.edit
            text: "Sections and tables"
            onClicked: Navigation.push("FloorPage", {restaurantId: place.home.restaurantId})
        }
    ]
    filters: Chips {
        margin: place.margin
        options: place.floor.filters
        selected: place.floor.filter
        onChanged: filter => place.floor.filter = filter
    }
    Notice {
        visible: text !== ""
        iconName: place.floor.waitingOrders > 0 ? Icons.qr : Icons.notifications
        text: Fit.parts(place.floor.waiting.replace("called · ", "called\u00a0·\u00a0"))      // whom it is about stays beside it
        leads: place.floor.waitingOrders > 0
        onClicked: place.floor.review()
        MovesPage {}
    }
    DeliveriesBanner { restaurantId: place.home.restaurantId }
    Column {
        width: parent.width
        Repeater {
            model: place.floor.sections
            Column {
                id: section
                required property string name
                required property var tables
                width: parent.width
                bottomPadding: Space.small
                SectionRule { text: section.name }
                TableGrid {
                    tables: section.tables
                    onPicked: tableId => place.floor.open(tableId)
                    onOptionsWanted: tableId => options.ask(place.floor.optionsOf(tableId))
                }
            }
        }
    }
    EmptyState {
        visible: place.floor.isEmpty
        icon: Icons.tables
        title: "No tables yet"
        message: place.floor.canManage ? "Add your tables and areas (indoor, rooftop, AC hall) to take dine-in orders by table." : "Ask the owner to add the tables."
        examples: [{title: "T1 · Indoor", detail: "4 seats · Free"}, {title: "R2 · Rooftop", detail: "2 seats · Running"}, {title: "A3 · AC hall", detail: "6 seats · Bill printed"}]
        action: place.floor.canManage ? "Add tables" : ""
        onActionWanted: Navigation.push("FloorPage", {restaurantId: place.home.restaurantId})
    }
    TableOptions {
        id: options
        onTableOpened: tableId => place.floor.open(tableId)
        onServiceChanged: (tableId, isOut) => place.floor.setOutOfService(tableId, isOut)
    }
}
