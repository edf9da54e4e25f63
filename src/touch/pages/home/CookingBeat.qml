import QtQuick
import Tillora.Kit

// Now and then the slips of the kitchen say that they are cooking, all at the same moment.
Timer {
    id: beat
    property bool on: false
    readonly property int round: 6200
    readonly property int quiet: 4000        // of it
    interval: 1
    repeat: true
    onRunningChanged: if (!running) on = false
    onTriggered: {
        const at = Date.now() % round
        on = at >= quiet
        interval = (at >= quiet ? round : quiet) - at + 20
    }
}
