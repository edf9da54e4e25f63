import QtQuick
import Tillora.Kit
import Tillora.Touch

// Whether the website takes orders. That it does is nothing to look at.
Pressable {
    id: row
    required property string pausedTill      // "9:30 PM"; empty: it takes them
    required property bool waits             // the website hasn't heard of it yet
    readonly property bool paused: pausedTill !== ""
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(48, words.implicitHeight + 20)
    text: paused ? (waits ? `Pausing website deliveries till ${pausedTill}…` : `Website deliveries paused till ${pausedTill}`)
                 : waits ? "Resuming website deliveries…" : "Website is taking delivery orders"
    Accessible.description: action.text
    background: Rectangle {
        radius: Size.radius
        color: row.paused ? Colors.warningSoft : row.down ? Colors.fill : Colors.raised
        border.width: row.paused ? 0 : 1
        border.color: Colors.line
    }
    Rectangle { x: 14; anchors.verticalCenter: parent.verticalCenter; width: 8; height: 8; radius: 4; color: row.paused ? Colors.amber : Colors.focus }
    Label {
        id: words
        anchors { left: parent.left; leftMargin: 32; right: action.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        wrapMode: Text.Wrap
        text: row.text
        font: row.paused ? Type.smallStrong : Type.small
        color: row.paused ? Colors.warning : Colors.inkSoft
        Accessible.ignored: true
    }
    Label {
        id: action
        anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
        text: row.paused ? "Resume" : "Pause"
        font: Type.smallStrong
        color: row.paused ? Colors.warning : Colors.brand
        Accessible.ignored: true
    }
    FocusRing { shown: row.visualFocus }
}
