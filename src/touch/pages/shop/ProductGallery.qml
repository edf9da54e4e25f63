pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The pictures of a product, which turn under a finger.
Item {
    id: gallery
    required property ProductController shop
    property int radius: 0
    ListView {
        id: pages
        anchors.fill: parent
        clip: true
        orientation: ListView.Horizontal
        snapMode: ListView.SnapOneItem
        highlightRangeMode: ListView.StrictlyEnforceRange
        highlightMoveDuration: Motion.move
        boundsBehavior: Flickable.StopAtBounds
        interactive: count > 1
        model: gallery.shop.pictures.length > 0 ? gallery.shop.pictures : [""]
        delegate: ProductPicture {
            required property string modelData
            width: pages.width
            height: pages.height
            radius: gallery.radius
            iconSize: 72
            kind: gallery.shop.product.kind
            url: modelData
        }
    }
    Tag {
        x: Space.large
        anchors { bottom: parent.bottom; bottomMargin: pages.count > 1 ? 36 : Space.large }
        text: gallery.shop.product.percent
        tone: Tint.Success
    }
    Row {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 14 }
        visible: pages.count > 1
        spacing: 6
        Repeater {
            model: pages.count
            Rectangle {
                required property int index
                readonly property bool current: index === pages.currentIndex
                width: current ? 18 : 7
                height: 7
                radius: 4
                color: current ? Colors.focus : "#9aa5a0"
                Behavior on width { NumberAnimation { duration: Motion.move; easing.type: Easing.OutCubic } }
            }
        }
    }
}
