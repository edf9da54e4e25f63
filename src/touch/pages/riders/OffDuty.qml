pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Before and after a shift: how it starts, what is to be handed over, and what was brought where.
Column {
    id: view
    required property RiderController rider
    width: parent?.width ?? 0
    spacing: Space.medium
    Card {
        title: "You are off duty"
        Label {
            width: parent.width
            bottomPadding: Space.large
            wrapMode: Text.Wrap
            text: `Go on duty when your shift starts. New deliveries from ${view.rider.restaurantName} then ring on this phone.`
            color: Colors.inkSoft
        }
        Button { width: parent.width; main: true; text: "Go on duty"; onClicked: view.rider.changeDuty() }
    }
    Row {
        width: parent.width
        spacing: Space.small
        StatTile {
            width: (parent.width - 8) / 2
            text: view.rider.hasCash ? "Cash to hand over" : "Cash in hand"
            value: view.rider.cash
            detail: view.rider.hasCash ? "Give it at the counter" : view.rider.collected !== "" ? " " : ""       // both are equally high
            tone: view.rider.hasCash ? Tint.Warning : Tint.Neutral
        }
        StatTile { width: (parent.width - 8) / 2; text: "Delivered today"; value: view.rider.delivered; detail: view.rider.collected || (view.rider.hasCash ? " " : "") }
    }
    SectionLabel { visible: view.rider.earlier.length > 0; topPadding: Space.small; text: "Earlier today"; color: Colors.inkSoft }
    Box {
        visible: view.rider.earlier.length > 0
        Repeater {
            model: view.rider.earlier
            Entry {
                id: past
                required property var modelData
                text: modelData.text
                detail: modelData.detail
                ruled: false
                leads: false
                onClicked: Navigation.push("RiderDeliveryPage", {restaurantId: view.rider.restaurantId, deliveryId: modelData.deliveryId})
                start: Rectangle {
                    width: 32
                    height: 32
                    radius: 16
                    color: past.modelData.done ? Colors.brandSoft : Colors.dangerSoft
                    Icon { anchors.centerIn: parent; name: past.modelData.done ? Icons.check : Icons.close; size: 18; color: past.modelData.done ? Colors.brandInk : Colors.danger }
                }
                Column {
                    Label { anchors.right: parent.right; text: past.modelData.total; font: Type.strong }
                    Caption { anchors.right: parent.right; text: past.modelData.time }
                }
            }
        }
    }
}
