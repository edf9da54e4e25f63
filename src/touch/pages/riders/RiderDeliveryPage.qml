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
    title: rider.known ? rider.card.label === "Delivery" ? "Delivery" : `Delivery ${rider.card.label}` : "Delivery"
    ruled: true
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: page.rider.known
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        Loader {
            width: parent?.width ?? 0
            active: page.rider.known
            sourceComponent: RiderCard { full: true; delivery: page.rider.card; onReached: way => page.rider.reach(page.deliveryId, way) }
        }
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
        visible: page.rider.known && page.rider.card.action !== ""
        Column {
            width: parent.width
            spacing: 2
            DropButton { delivery: page.rider.card; onClicked: page.rider.act(page.deliveryId) }
            RefuseButton { visible: page.rider.card.onTheWay ?? false; onClicked: page.rider.refuse(page.deliveryId) }
        }
    }
}
