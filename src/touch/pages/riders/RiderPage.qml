pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// All that a rider needs between the counter and a door, for one thumb: what is next stands in the middle, the ways to go on at the foot.
FocusScope {
    id: page
    required property string restaurantId
    required property HomeController home
    property RiderController rider: RiderController {
        restaurantId: page.restaurantId
        onEndAsked: Routes.ask("EndDutySheet", {rider: page.rider}, () => page.rider.endDuty())
    }
    readonly property bool onTheWay: rider.tab === RiderController.OnTheWay
    readonly property var cards: rider.list
    Rectangle { anchors.fill: parent; color: Colors.canvas }
    RiderHead { id: head; rider: page.rider; home: page.home }
    ScrollPane {
        anchors { top: head.bottom; bottom: foot.top }
        width: parent.width
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        visible: page.rider.ready
        WorkSwitch { home: page.home }
        StateCard {
            visible: page.rider.refused !== ""
            tone: Tint.Danger
            text: "Not saved"
            detail: page.rider.refused
            action: "OK"
            onActionWanted: page.rider.clearRefused()
        }
        Row {
            id: sums
            width: parent.width
            visible: page.rider.active
            spacing: Space.small
            StatTile { width: (sums.width - 16) * 0.4; text: "Cash in hand"; value: page.rider.cash; tone: page.rider.hasCash ? Tint.Warning : Tint.Neutral }
            StatTile { width: (sums.width - 16) * 0.3; text: "Delivered"; value: page.rider.delivered }
            StatTile { width: (sums.width - 16) * 0.3; text: "Waiting"; value: page.rider.waiting }
        }
        Repeater {
            model: page.rider.active ? page.cards.length : 0
            Column {
                id: stop
                required property int index
                readonly property var delivery: page.cards[index] ?? {}
                width: parent?.width ?? 0
                spacing: Space.small
                SectionLabel { visible: page.onTheWay && stop.index < 2; text: stop.index === 0 ? "Next stop" : "Then"; color: Colors.inkSoft }
                RiderCard {
                    delivery: stop.delivery
                    next: page.onTheWay && stop.index === 0
                    calm: page.rider.waiting > 1
                    busy: page.rider.busy
                    onOpened: Navigation.push("RiderDeliveryPage", {restaurantId: page.restaurantId, deliveryId: stop.delivery.deliveryId})
                    onActed: page.rider.act(stop.delivery.deliveryId)
                    onRefused: page.rider.refuse(stop.delivery.deliveryId)
                    onReached: way => page.rider.reach(stop.delivery.deliveryId, way)
                }
            }
        }
        EmptyState {
            readonly property var words: [["Nothing to pick up", "Deliveries the restaurant gives you show here, with a notification. \"Ready\" means it is waiting at the counter."],
                                          ["Nothing on the way", "Tap Picked up when you collect an order from the counter. Your next stop shows here."],
                                          ["Nothing delivered today", "Orders you deliver (or could not) show here until the day ends."]][page.rider.tab]
            visible: page.rider.active && page.cards.length === 0
            icon: [Icons.takeaway, Icons.delivery, Icons.check][page.rider.tab]
            title: words[0]
            message: words[1]
        }
        Button {
            width: parent.width
            visible: page.rider.active && page.onTheWay && page.rider.waiting > 0
            icon.name: Icons.counter
            text: `${page.rider.waiting} waiting at the counter`
            onClicked: page.rider.tab = RiderController.ToPickUp
        }
        OffDuty { visible: !page.rider.active; rider: page.rider }
    }
    Rectangle {
        id: foot
        anchors.bottom: parent.bottom
        width: parent.width
        height: visible ? bar.height + 20 : 0
        visible: page.rider.ready && page.rider.active
        color: Colors.surface
        Divider { color: Colors.line }
        Column {
            id: bar
            x: Fit.margin(foot.width)
            y: 10
            width: parent.width - 2 * x
            spacing: 10
            DropButton {
                visible: page.onTheWay && page.cards.length > 0
                enabled: !page.rider.busy
                delivery: page.cards[0] ?? {}
                onClicked: page.rider.act(delivery.deliveryId)
            }
            Button {
                width: parent.width
                height: 60
                visible: page.rider.tab === RiderController.ToPickUp && page.rider.waiting > 1
                main: true
                icon.name: Icons.delivery
                text: "Start a trip"
                onClicked: Routes.ask("TripSheet", {stops: page.rider.stops}, ids => page.rider.startTrip(ids))
            }
            SegmentedTabs {
                height: 52
                options: page.rider.tabs
                selected: page.rider.tab
                onChanged: value => page.rider.tab = value
            }
        }
    }
}
