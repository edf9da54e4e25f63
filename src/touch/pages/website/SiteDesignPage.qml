pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How the guests' website looks. What is chosen shows above at once, as guests will see it.
Page {
    id: page
    property string restaurantId
    property SiteDesignController design: SiteDesignController { restaurantId: page.restaurantId }
    property SiteDetailsForm details: SiteDetailsForm { restaurantId: page.restaurantId }
    property SiteLinksForm links: SiteLinksForm { restaurantId: page.restaurantId }
    title: "Website design"
    tinted: true
    unsaved: details.unsaved || links.unsaved
    Rectangle {                              // stays while the choices scroll
        id: head
        width: parent.width
        height: visible ? preview.height + 2 * Space.medium : 0
        visible: Keyboard.height === 0       // while somebody types, the fields need the room
        color: Colors.canvas
        SitePreview { id: preview; x: Fit.margin(parent.width); y: Space.medium; width: parent.width - 2 * x; design: page.design }
        Divider { anchors.bottom: parent.bottom; color: Colors.line }
    }
    ScrollPane {
        anchors { top: head.bottom; bottom: parent.bottom }
        width: parent.width
        above: 10
        below: Space.large
        spacing: 10
        SiteLook { design: page.design }
        SiteDetails { design: page.design; details: page.details }
        SiteLinks { links: page.links }
        SettingsCard {
            title: "Photos"
            help: "Your place, your team, your best dishes (up to 8). They show as a gallery on your website."
            Flow {
                width: parent.width
                spacing: Space.small
                Repeater {
                    model: page.design.photos
                    Item {
                        id: photo
                        required property var modelData
                        width: 84
                        height: 84
                        Picture { anchors.fill: parent; url: photo.modelData.url }
                        IconButton {
                            anchors { right: parent.right; top: parent.top; margins: -8 }
                            icon.name: Icons.close
                            icon.width: 14
                            ink: "white"
                            text: "Remove photo"
                            onClicked: page.design.removePhoto(photo.modelData.key)
                            Rectangle { z: -1; anchors.centerIn: parent; width: 24; height: 24; radius: 12; color: "#99000000" }
                        }
                    }
                }
                Pressable {
                    width: 84
                    height: 84
                    visible: page.design.hasRoom
                    enabled: !page.design.uploading
                    text: "Add photo"
                    onClicked: page.design.addPhoto()
                    background: Rectangle { radius: 8; color: Colors.fill }
                    Icon { anchors.centerIn: parent; visible: !page.design.uploading; name: Icons.add; size: 24; color: Colors.muted }
                    BusyCover { shown: page.design.uploading }
                }
            }
        }
    }
}
