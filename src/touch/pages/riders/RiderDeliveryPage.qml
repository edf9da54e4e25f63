pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One delivery, all of it. What a rider does with it stays at the foot.
Page {
    id: page
    required property string restaurantId
    required property string deliveryId
    property RiderDeliveryController rider: RiderDeliveryController { restaurantId: page.restaurantId; deliveryId: page.deliveryId }
    readonly property var delivery: rider.card
    title: rider.known && delivery.label !== "Delivery" ? `Delivery ${delivery.label}` : "Delivery"
    ruled: true
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: page.rider.known
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        RiderCard { full: true; delivery: page.delivery; onReached: way => page.rider.reach(page.deliveryId, way) }
    }
    EmptyState {
        y: 80
        visible: page.rider.ready && !page.rider.known
        icon: Icons.delivery
        title: "This delivery is not with you any more"
        message: "The restaurant gave it to someone else or cancelled it."
    }
    ActionBar {
        id: foot
        visible: page.rider.known && page.delivery.action !== ""
        Column {
            width: parent.width
            spacing: 2
            DropButton { enabled: !page.rider.busy; delivery: page.delivery; onClicked: page.rider.act(page.deliveryId) }
            RefuseButton { visible: page.delivery.onTheWay; enabled: !page.rider.busy; onClicked: page.rider.refuse(page.deliveryId) }
        }
    }
}
