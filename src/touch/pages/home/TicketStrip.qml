pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Slips side by side; they scroll under the finger, to the edge of the screen.
Column {
    id: strip
    required property string title
    required property color titleColor
    required property var slips
    required property TicketBoard tickets
    required property real margin
    required property color board            // that they hang on
    property bool saysCooking: false
    readonly property int count: list.count
    width: parent?.width ?? 0
    spacing: Space.small
    MovesPage {}                             // the first dish that is ready brings a strip above those that cook
    SectionLabel {
        x: strip.margin
        text: strip.title
        color: strip.titleColor
    }
    ListView {
        id: list
        width: strip.width
        height: measure.implicitHeight
        visible: count > 0
        orientation: ListView.Horizontal
        spacing: 10
        leftMargin: strip.margin
        rightMargin: strip.margin
        onLeftMarginChanged: if (!moving) contentX = originX - leftMargin
        boundsBehavior: Flickable.StopAtBounds
        readonly property real unseen: originX + contentWidth - contentX - width        // at its right end
        onUnseenChanged: if (moving && unseen < width) strip.tickets.showMore()
        model: strip.slips
        delegate: BoardSlip {
            id: paper
            required property var modelData
            slip: modelData.slip ?? modelData
            board: strip.board
            saysCooking: strip.saysCooking
            onClicked: strip.tickets.open(slip.ticketId)
            onPressAndHold: strip.tickets.ask(slip.ticketId)
            onDone: slip.ready ? strip.tickets.serve(slip.ticketId) : strip.tickets.markReady(slip.ticketId)
        }
        remove: Transition {
            ParallelAnimation {
                NumberAnimation { property: "opacity"; to: 0; duration: Motion.reduced ? 0 : 250; easing.type: Easing.InCubic }
                NumberAnimation { property: "y"; to: -18; duration: Motion.reduced ? 0 : 250; easing.type: Easing.InCubic }
            }
        }
        displaced: Transition {              // it ends the coming of a slip that has just been added, which would stay unseen
            NumberAnimation { property: "x"; duration: Motion.reduced ? 0 : 250; easing.type: Easing.OutCubic }
            NumberAnimation { property: "opacity"; to: 1; duration: Motion.reduced ? 0 : 250 }
        }
        add: Transition { NumberAnimation { property: "opacity"; from: 0; to: 1; duration: Motion.reduced ? 0 : 300 } }
        WheelHandler {                       // a mouse has a wheel for up and down only
            acceptedModifiers: Qt.ShiftModifier
            onWheel: event => list.flick(event.angleDelta.y * 8, 0)
        }
    }
    BoardSlip {
        id: measure
        visible: false
        slip: ({})
        board: strip.board
    }
    Rectangle {
        x: strip.margin
        width: strip.width - 2 * x
        height: 44
        visible: list.count === 0
        radius: Size.radius
        color: "transparent"
        border.color: Qt.rgba(1, 1, 1, 0.2)
        Label { anchors.centerIn: parent; text: "Nothing cooking right now"; font: Type.small; color: "#a9c4b4" }
    }
}
