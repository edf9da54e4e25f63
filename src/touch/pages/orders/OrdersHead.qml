import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What stands above the orders: which of them show.
Column {
    id: head
    required property OrdersController orders
    required property string restaurantId
    required property real margin            // beside it, that the filters may scroll into
    topPadding: 14
    bottomPadding: Space.large
    spacing: Space.medium
    property DeliveriesNotice deliveries: DeliveriesNotice { restaurantId: head.restaurantId }
    Column {
        width: parent.width
        spacing: 2
        Label {
            width: parent.width
            text: "Orders"
            font: Type.page
            Accessible.role: Accessible.Heading
            IconButton {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                visible: head.deliveries.shows
                icon.name: Icons.delivery
                text: "Own delivery"
                count: head.deliveries.count
                onClicked: Navigation.push("DeliveriesPage", {restaurantId: head.restaurantId})
            }
        }
        Caption {
            width: parent.width
            text: head.orders.subtitle
            font: Type.smallText
        }
    }
    SegmentedTabs {
        plain: true
        options: [{value: true, text: head.orders.runningLabel}, {value: false, text: "Bills"}]
        selected: head.orders.running
        onChanged: value => head.orders.running = value
    }
    DayRow {
        visible: !head.orders.running
        orders: head.orders
    }
    Chips {
        visible: !head.orders.running
        margin: head.margin
        options: [...head.orders.states, ...head.orders.kinds]
        selected: head.orders.filter
        onChanged: value => head.orders.filter = value
    }
}
