import QtQuick
import Tillora.Kit
import Tillora.Touch

// A piece of paper, as light in the dark. Its text is as large as the restaurant wants it.
Rectangle {
    id: paper
    required property int size               // small, medium, large
    readonly property real factor: [0.9, 1.05, 1.25][size]
    default property alias content: inner.data
    anchors.horizontalCenter: parent?.horizontalCenter
    width: Math.min(420, parent?.width ?? 0)
    height: inner.height + 40
    radius: Size.radius
    color: "white"
    border.color: "#e4e9e6"
    Behavior on height { NumberAnimation { duration: Motion.reduced ? 0 : 200; easing.type: Easing.OutCubic } }
    Item {
        id: inner
        x: Space.page
        y: Space.page
        width: parent.width - 2 * x
        height: childrenRect.height
    }
}
