import QtQuick
import Tillora.Kit
import Tillora.Windows

// ReadyButtons side by side. Many of them scroll, so that what stands below stays in sight.
ScrollPane {
    id: pane
    default property alias buttons: flow.data
    x: -margin
    width: parent.width + 2 * margin
    height: Math.min(implicitHeight, 4.5 * (Space.control + flow.spacing))
    margin: Space.medium                 // for the scroll bar and the ring of the focus
    clip: height < implicitHeight
    Flow {
        id: flow
        width: parent.width
        spacing: 6
    }
}
