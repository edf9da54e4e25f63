import QtQuick
import Tillora.Kit

// One of several screens in the same place, such as those of tabs: a later one comes in from the right, an earlier one from the left.
// What has been typed there stays. Where they lie should be clipped.
FocusScope {
    id: slide
    required property int index              // among them
    required property int current            // the one that shows
    property int duration: 260
    property int before: current
    property real away: 0                    // -1: at the left, 1: at the right
    x: away * width
    width: parent?.width ?? 0
    height: parent?.height ?? 0
    visible: index === current || motion.running
    focus: index === current
    onCurrentChanged: {
        if (current === before)
            return                           // it has just been made
        const side = current > before ? 1 : -1
        if (index === current || index === before) {
            motion.from = index === current ? side : 0
            motion.to = index === current ? 0 : -side
            motion.restart()
        }
        before = current
    }
    NumberAnimation { id: motion; target: slide; property: "away"; duration: Motion.reduced ? 0 : slide.duration; easing.type: Easing.OutCubic }
}
