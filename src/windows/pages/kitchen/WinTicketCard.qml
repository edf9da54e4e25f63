pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// One ticket as far as it is at one stage: its dishes, and what moves them on, one by one or all at once.
CardSurface {
    id: card
    required property var ticket
    required property int stage
    required property KitchenController kitchen
    readonly property var gone: ({lineId: "", qty: "", name: "", note: "", stage: 0})        // what a line shows while it goes
    implicitHeight: parts.height + Space.medium
    Column {
        id: parts
        width: parent.width
        TicketHead {
            width: parent.width
            ticket: card.ticket
            stage: card.stage
            onPrinted: card.kitchen.print(card.ticket.ticketId)
        }
        Label {
            x: Space.medium
            width: card.width - 2 * x
            visible: text !== ""
            topPadding: Space.medium
            wrapMode: Text.Wrap
            text: card.ticket.late
            font: Type.strong
            color: WinPalette.dangerInk
        }
        Repeater {
            model: card.ticket.dishes.length         // they stay when the ticket only gets older
            TicketLine {
                required property int index
                width: card.width
                dish: card.ticket.dishes[index] ?? card.gone
                stage: card.stage
                onAdvanced: card.kitchen.advance(card.ticket.ticketId, card.stage, [dish.lineId])
                onClicked: card.kitchen.pickStage(card.ticket.ticketId, dish.lineId)
                Divider {
                    anchors { left: parent.left; right: parent.right; leftMargin: Space.medium; rightMargin: Space.medium }
                    visible: parent.index > 0
                }
            }
        }
        Label {
            x: Space.medium
            width: card.width - 2 * x
            visible: card.ticket.note !== ""
            bottomPadding: Space.medium
            wrapMode: Text.Wrap
            text: `Note: ${card.ticket.note}`
            color: WinPalette.dangerInk
        }
        Caption {
            x: Space.medium
            visible: card.ticket.others.length > 0
            topPadding: Space.tiny
            text: "Also on this KOT"
        }
        Repeater {
            model: card.ticket.others.length
            TicketOtherLine {
                required property int index
                width: card.width
                dish: card.ticket.others[index] ?? card.gone
                onClicked: card.kitchen.pickStage(card.ticket.ticketId, dish.lineId)
            }
        }
        Item { width: 1; height: Space.tiny }
        StageButton {
            x: Space.medium
            width: card.width - 2 * x
            from: card.stage
            whole: true
            visible: text !== ""
            text: card.ticket.all
            onClicked: card.kitchen.advance(card.ticket.ticketId, card.stage)
        }
    }
}
