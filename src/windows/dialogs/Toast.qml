import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A short notice at the foot of its parent, which goes away by itself. A page may name the part of it that can be covered:
// notices.
T.Popup {
    id: toast
    property int tone: Tint.Info
    property string title
    required property string message
    property string action
    property bool lasts                  // until somebody closes it …
    property T.Popup warning             // … and this is such a one: a short notice has room beside it
    readonly property bool isAway: warning !== null && height > 52
    signal answered(var yes)
    readonly property Item area: ((parent as PageStack) ?? (Navigation.host as T.StackView)?.currentItem)?.notices ?? parent
    readonly property point foot: area.mapToItem(parent, area.width / 2, area.height)
    readonly property point corner: parent.mapFromItem(null, 12, 12)
    readonly property bool overDialog: OpenDialogs.count > 0         // clear of its buttons, and of what stands beside its title …
    readonly property real beside: overDialog && action === "" && OpenDialogs.margin >= 240 ? OpenDialogs.margin - 24 : Infinity     // … and of that, where there is room
    x: overDialog ? corner.x : Math.round(foot.x - width / 2)
    y: overDialog ? (isAway ? warning.y + warning.height + 8 : corner.y + (lasts ? 60 : 0)) : isAway ? warning.y - height - 8 : foot.y - height - (lasts ? 84 : 24)
    width: Math.min(beside, area.width - 2 * Space.large, 640, Math.max(heading.advanceWidth, text.advanceWidth) + (action === "" ? 110 : 200))
    height: implicitContentHeight
    z: 1                                 // over dialogs
    closePolicy: T.Popup.NoAutoClose
    padding: 0
    background: Item {
        Shadow { radius: 6; blur: 16 }
    }
    contentItem: InfoBar {
        tone: toast.tone
        title: toast.title
        message: toast.message
        action: toast.action
        closable: true
        onClosed: toast.close()
        onActed: {
            toast.answered(true)
            toast.close()
        }
    }
    enter: Transition {
        NumberAnimation { property: "opacity"; from: 0; to: 1; duration: Motion.move }
    }
    exit: Transition {
        NumberAnimation { property: "opacity"; to: 0; duration: Motion.move }
    }
    TextMetrics {
        id: heading
        text: toast.title
        font: Type.strong
    }
    TextMetrics {
        id: text
        text: toast.message
        font: Type.body
    }
    Timer {
        interval: Math.max(toast.action === "" ? 3000 : 5000, 50 * toast.message.length)      // long enough to be read
        running: toast.opened && !toast.lasts
        onTriggered: toast.close()
    }
}
