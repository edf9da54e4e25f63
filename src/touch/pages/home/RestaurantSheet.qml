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
    pinned: Pressable {
        id: add
        x: -Space.page
        width: sheet.width
        height: 68
        visible: sheet.home.canAddRestaurant
        text: "Add restaurant"
        background: Rectangle { color: add.down || add.hovered ? Colors.fill : "transparent" }
        Rectangle {                          // in line with the pictures above
            id: plus
            x: Space.page
            anchors.verticalCenter: parent.verticalCenter
            width: 44
            height: 44
            radius: Size.radius
            color: Colors.fill
            Icon { anchors.centerIn: parent; name: Icons.add; color: Colors.inkSoft }
        }
        Label {
            anchors { left: plus.right; leftMargin: 14; verticalCenter: parent.verticalCenter }
            text: add.text
            font: Type.strong
            Accessible.ignored: true
        }
        FocusRing { shown: add.visualFocus; inside: true }
        onClicked: {
            sheet.accept()
            sheet.home.addRestaurant()
        }
    }
}
