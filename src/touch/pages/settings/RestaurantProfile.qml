import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The restaurant's logo and name, and how its owner signs in.
Column {
    id: part
    required property RestaurantSettingsController controller
    readonly property bool hasLogo: controller.logoKey !== ""
    width: parent?.width ?? 0
    spacing: 10
    SettingsCard {
        Pressable {
            id: tile
            width: parent.width
            height: Math.max(96, words.height + 32)
            text: part.hasLogo ? "Change logo" : "Add logo"
            enabled: !part.controller.logoBusy
            onClicked: ways.open()
            background: DashedFrame {
                color: Colors.edge
                fill: tile.down ? Colors.fill : "transparent"
            }
            RestaurantAvatar {
                id: logo
                x: Space.large
                anchors.verticalCenter: parent.verticalCenter
                size: 56
                restaurantId: part.controller.restaurantId
                logoKey: part.controller.logoKey
                initials: part.controller.initials
                BusyCover { shown: part.controller.logoBusy }
            }
            Column {
                id: words
                anchors { left: logo.right; leftMargin: Space.large; right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
                spacing: 2
                Label { width: parent.width; text: tile.text; font: Type.strong; color: Colors.brand; Accessible.ignored: true }
                Caption { width: parent.width; wrapMode: Text.Wrap; text: "Square PNG or JPG · prints on bills and shows on your QR menu" }
            }
            FocusRing { shown: tile.visualFocus }
        }
        Box {
            FixedRow { text: "Restaurant name"; value: part.controller.name }
            FixedRow { text: "Place"; value: part.controller.place }
        }
    }
    SignInMethodsCard { id: account }
    Item {
        width: parent.width
        height: remove.height + Space.large
        Pressable {
            id: remove
            anchors.horizontalCenter: parent.horizontalCenter
            width: implicitContentWidth + 24
            height: Size.target
            text: "Delete account"
            onClicked: account.account.askToDeleteAccount()
            contentItem: ButtonContent { icon: Icons.bin; label: remove.text; font: Type.smallStrong; ink: Colors.muted }
            FocusRing { shown: remove.visualFocus }
        }
    }
    PictureSheet {
        id: ways
        title: "Restaurant logo"
        canRemove: part.hasLogo
        removeLabel: "Remove logo"
        onChosen: part.controller.pickLogo()
        onRemoved: part.controller.removeLogo()
    }
}
