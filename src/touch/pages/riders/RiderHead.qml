import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Where the rider works, whether they are on duty, and what else they can do.
Rectangle {
    id: head
    required property RiderController rider
    required property HomeController home
    width: parent?.width ?? 0
    height: Math.max(64, words.height + 16)
    color: Colors.surface
    Column {
        id: words
        x: Fit.margin(head.width)
        y: 8
        width: duty.x - x - Space.small
        FittedLabel { width: parent.width; minimumPixelSize: 16; text: "Deliveries"; font: Type.title; Accessible.role: Accessible.Heading }
        Caption { width: parent.width; text: head.rider.restaurantName }
    }
    Pressable {
        id: duty
        anchors { right: more.left; rightMargin: Space.tiny; verticalCenter: words.verticalCenter }
        width: visible ? state.width + 40 : 0
        height: Size.target
        visible: head.rider.active
        text: head.rider.duty
        Accessible.role: Accessible.CheckBox
        Accessible.checked: head.rider.onDuty
        onClicked: head.rider.changeDuty()
        background: Item {
            Rectangle { y: 4; width: parent.width; height: parent.height - 8; radius: height / 2; color: head.rider.onDuty ? Colors.brandSoft : Colors.fill }
        }
        Rectangle { x: 14; anchors.verticalCenter: parent.verticalCenter; width: 8; height: 8; radius: 4; color: head.rider.onDuty ? Colors.focus : Colors.quiet }
        Label { id: state; x: 28; height: parent.height; text: head.rider.duty; font: Type.smallStrong; color: head.rider.onDuty ? Colors.brandInk : Colors.inkSoft; Accessible.ignored: true }
        FocusRing { shown: duty.visualFocus }
    }
    IconButton {
        id: more
        anchors { right: parent.right; rightMargin: Fit.margin(head.width) - 12; verticalCenter: words.verticalCenter }
        icon.name: Icons.more
        text: "More"
        onClicked: menu.open()
        Menu {
            id: menu
            options: Array.of({value: "phone", icon: Icons.phone, text: "My phone for customers"})
                .concat(head.home.alsoDelivers ? [] : [{value: "notices", icon: Icons.notifications, text: "Notifications"}])
                .concat(head.home.restaurants.length > 1 ? [{value: "switch", icon: Icons.switcher, text: "Switch restaurant"}] : [])
                .concat(head.home.alsoDelivers ? [] : [{value: "leave", icon: Icons.signOut, text: "Sign out"}])
            onPicked: value => {
                if (value === "phone")
                    head.rider.askPhone()
                else if (value === "notices")
                    Navigation.push("NotificationsPage", {restaurantId: head.home.restaurantId})
                else if (value === "switch")
                    Routes.ask("RestaurantSheet", {home: head.home}, null)
                else
                    head.home.signOut()
            }
        }
    }
    Divider { anchors.bottom: parent.bottom; color: Colors.line }
}
