import QtQuick
import Tillora.Kit
import Tillora.Windows

// The restaurant as its guests know it: logo, name and place.
Item {
    id: card
    required property RestaurantSettingsController controller
    readonly property bool hasLogo: controller.logoKey !== ""
    width: parent?.width ?? 0
    implicitHeight: 80 + 2 * Space.page
    CardSurface { anchors.fill: parent; radius: 6 }
    RestaurantLogo {
        id: logo
        x: Space.page
        anchors.verticalCenter: parent.verticalCenter
        restaurantId: card.controller.restaurantId
        logoKey: card.controller.logoKey
        initials: card.controller.initials
        Rectangle {
            anchors.fill: parent
            visible: card.controller.logoBusy
            radius: 6
            color: "#88ffffff"
            ProgressRing { anchors.centerIn: parent }
        }
    }
    Column {
        anchors { left: logo.right; right: change.left; margins: Space.large; verticalCenter: parent.verticalCenter }
        Label {
            width: parent.width
            text: card.controller.name
            font: Type.title
        }
        Label {
            width: parent.width
            text: card.controller.place
            color: WinPalette.textSecondary
        }
        Caption {
            width: parent.width
            topPadding: Space.tiny
            wrapMode: Text.Wrap
            text: "Square PNG or JPG · prints on bills and shows on your QR menu"
        }
    }
    Button {
        id: change
        anchors { right: parent.right; rightMargin: Space.page; verticalCenter: parent.verticalCenter }
        enabled: !card.controller.logoBusy
        icon.name: Icons.picture
        text: card.hasLogo ? "Change logo" : "Add logo"
        onClicked: menu.popup(change, 0, height + Space.tiny)
    }
    Menu {
        id: menu
        MenuItem {
            icon.name: Icons.folder
            text: "Choose a file"
            onTriggered: card.controller.pickLogo()
        }
        MenuItem {
            height: visible ? implicitHeight : 0
            visible: card.hasLogo
            danger: true
            icon.name: Icons.bin
            text: "Remove logo"
            onTriggered: card.controller.removeLogo()
        }
    }
}
