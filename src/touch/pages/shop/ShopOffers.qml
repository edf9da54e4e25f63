pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Offers of the shop side by side. They go on by themselves, and under a finger.
Column {
    id: offers
    required property var model              // as ShopController has them
    property bool compact: false
    readonly property int lines: width < Fit.medium ? 2 : 1  // of a title, and of what is said below it
    property int cardHeight: compact ? Type.lineHeight(Type.smallStrong.pixelSize) + Type.lineHeight(Type.caption.pixelSize) + 20
        : Math.max(80 * Type.scale + 28, Type.lineHeight(Type.caption.pixelSize) + lines * (Type.lineHeight(Type.title.pixelSize) + Type.lineHeight(Type.smallText.pixelSize)) + 28)
    signal opened(string offerId)
    signal hidden()
    width: parent?.width ?? 0
    spacing: Space.small
    ListView {
        id: pages
        width: parent.width
        height: offers.cardHeight
        clip: true
        orientation: ListView.Horizontal
        snapMode: ListView.SnapOneItem
        highlightRangeMode: ListView.StrictlyEnforceRange
        highlightMoveDuration: Motion.reduced ? 0 : 520
        boundsBehavior: Flickable.StopAtBounds
        interactive: count > 1
        model: offers.model
        delegate: ShopOfferCard {
            required property var modelData
            width: pages.width
            height: pages.height
            offer: modelData
            compact: offers.compact
            onClicked: offers.opened(modelData.id)
            onHidden: offers.hidden()
        }
        Timer {
            interval: 5000
            repeat: true
            running: pages.count > 1 && pages.visible && Motion.decorates && !pages.moving
            onTriggered: pages.currentIndex = (pages.currentIndex + 1) % pages.count
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: pages.count > 1
        spacing: 6
        Repeater {
            model: pages.count
            Rectangle {
                required property int index
                readonly property bool current: index === pages.currentIndex
                width: current ? 18 : 6
                height: 6
                radius: 3
                color: current ? Colors.focus : Colors.edge
                Behavior on width { NumberAnimation { duration: Motion.move; easing.type: Easing.OutCubic } }
            }
        }
    }
}
