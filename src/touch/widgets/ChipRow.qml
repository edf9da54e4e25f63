import QtQuick
import Tillora.Kit

// Chips side by side, which scroll under the finger to the edge of the screen.
Flickable {
    id: chips
    default property alias content: row.data
    property real margin: 0                  // of the page, that they may scroll into
    x: -margin
    width: (parent?.width ?? 0) + 2 * margin
    implicitHeight: row.height
    contentWidth: row.width + 2 * margin
    boundsBehavior: Flickable.StopAtBounds

    function bringToMiddle(chip: Item): void {       // so that its neighbours can be reached
        middle.to = Math.max(0, Math.min(row.x + chip.x + (chip.width - width) / 2, contentWidth - width))
        middle.restart()
    }

    Row {
        id: row
        x: chips.margin
        spacing: Space.small
    }
    NumberAnimation { id: middle; target: chips; property: "contentX"; duration: Motion.reduced ? 0 : 220; easing.type: Easing.OutCubic }
    WheelHandler {                           // a mouse has a wheel for up and down only
        onWheel: event => chips.contentX = Math.max(0, Math.min(chips.contentWidth - chips.width, chips.contentX - event.angleDelta.y))
    }
}
