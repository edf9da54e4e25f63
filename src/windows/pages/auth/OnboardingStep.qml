import QtQuick
import Tillora.Kit
import Tillora.Windows

// What one step asks. It fades in and out in its place.
ScrollPane {
    id: step
    required property string title
    property string line
    required property bool current
    default property alias fields: fields.data
    signal arrived()                     // can be filled in now
    anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
    margin: Space.tiny                   // for the ring around what has the focus
    below: Space.small
    enabled: current
    readonly property bool ready: enabled && visible
    onReadyChanged: if (ready) arrived()
    opacity: current ? 1 : 0
    visible: current || opacity > 0
    Behavior on opacity { NumberAnimation { duration: Motion.move } }
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: step.title
        font: Type.figure
        Accessible.role: Accessible.Heading
    }
    Label {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        text: step.line
        color: WinPalette.textSecondary
    }
    Column {
        id: fields
        topPadding: Space.page
        width: Math.min(420, parent.width)
        spacing: Space.medium
    }
}
