pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Picks the restaurant to work in.
Sheet {
    id: sheet
    required property HomeController home
    title: "Your restaurants"
    padded: false
    Repeater {
        model: sheet.home.restaurants
        Pressable {
            id: row
            required property var modelData
            required property int index
            readonly property bool chosen: modelData.id === sheet.home.restaurantId
            width: parent?.width ?? 0
            height: Math.max(68, words.height + 24)
            text: modelData.name
            Accessible.description: modelData.place
            onClicked: {
                sheet.accept()
                sheet.home.switchRestaurant(modelData.id)
            }
            background: Rectangle { color: row.down || row.hovered ? Colors.fill : "transparent" }
            RestaurantAvatar {
                id: picture
                x: Space.page
                anchors.verticalCenter: parent.verticalCenter
                restaurantId: row.modelData.id
                logoKey: row.modelData.logoKey
                initials: row.modelData.initials
            }
            Column {
                id: words
                anchors { left: picture.right; leftMargin: 14; right: parent.right; rightMargin: 56; verticalCenter: parent.verticalCenter }
                Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: row.text; font: Type.strong; Accessible.ignored: true }
                Caption { width: parent.width; text: row.modelData.place; Accessible.ignored: true }
            }
            Icon {
                anchors { right: parent.right; rightMargin: Space.page; verticalCenter: parent.verticalCenter }
                visible: row.chosen
                name: Icons.check
                size: 22
                color: Colors.brand
            }
            FocusRing { shown: row.visualFocus; inside: true }
        }
    }
    pinned: Entry {
        x: -Space.page
        width: sheet.width
        visible: sheet.home.canAddRestaurant
        iconName: Icons.add
        text: "Add restaurant"
        leads: false
        ruled: false
        onClicked: {
            sheet.accept()
            Navigation.push("OnboardingPage", {adding: true})
        }
    }
}
