import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Whose order it is, and how long it has waited.
Item {
    id: head
    required property var ticket             // {type, title, tag, age, details, tone}
    required property int stage
    required property KitchenController board
    readonly property bool waits: stage < StagePill.Ready
    implicitWidth: parent?.width ?? 0
    implicitHeight: (rider.visible ? rider.y + rider.height : details.y + details.height) + 10
    OrderBadge {
        id: badge
        x: Space.large
        y: 10
        size: 30
        type: head.ticket.type
        brand: head.ticket.brand ?? ""
    }
    Label {
        id: title
        anchors { left: badge.right; leftMargin: 10 }
        y: 10
        width: Math.min(implicitWidth, age.x - x - (tag.visible ? tag.width + 8 : 0) - 8)
        height: 30
        text: head.ticket.title
        font: Type.title
        Accessible.role: Accessible.Heading
    }
    Tag {
        id: tag
        anchors { left: title.right; leftMargin: 8; verticalCenter: title.verticalCenter }
        text: head.ticket.tag ?? ""
    }
    Fact {
        id: age
        anchors { right: menu.left; rightMargin: 2; verticalCenter: title.verticalCenter }
        tone: head.stage === StagePill.Ready ? Tint.Success : head.waits ? head.ticket.tone ?? Tint.Neutral : Tint.Neutral
        iconName: Icons.clock
        text: head.ticket.wait
        font: Type.smallStrong
    }
    IconButton {
        id: menu
        anchors { right: parent.right; rightMargin: 4; verticalCenter: title.verticalCenter }
        icon.name: Icons.more
        icon.width: 20
        ink: Colors.muted
        text: "More"
        onClicked: more.open()
        Menu {
            id: more
            readonly property var onPaper: ({value: "print", text: "Print KOT", icon: Icons.printer})
            onPicked: value => {
                if (value === "print")
                    head.board.print(head.ticket.ticketId)
                else
                    head.board.markReady(head.ticket.ticketId)
            }
            options: !head.ticket.isReady ? [onPaper, {value: "ready", text: "Mark whole ticket ready", icon: Icons.ready}] : [onPaper]
        }
    }
    Caption {
        id: details
        x: Space.large
        y: 46
        width: parent.width - 2 * x
        wrapMode: Text.Wrap
        maximumLineCount: 2
        text: Fit.parts(head.ticket.details)
    }
    Remark {
        id: rider
        x: Space.large
        anchors { top: details.bottom; topMargin: 4 }
        width: parent.width - 2 * x
        iconName: Icons.delivery
        ink: head.ticket.hasRider ? Colors.inkSoft : Colors.warning
        text: head.ticket.delivery ?? ""
    }
}
