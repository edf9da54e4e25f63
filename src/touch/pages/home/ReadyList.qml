pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The orders with dishes that can be served, where they have no strip of their own.
Column {
    id: list
    required property TicketBoard tickets
    spacing: 10
    SectionLabel { text: `Dish ready · ${rows.count}` }
    Rectangle {
        width: parent.width
        height: Math.max(all.height, 1) + 2
        radius: 8
        color: Colors.raised
        border.color: Colors.line
        Column {
            id: all
            x: 1
            y: 1
            width: parent.width - 2
            Repeater {
                id: rows
                model: list.tickets.ready
                Entry {
                    id: order
                    required property var slip
                    required property int index
                    text: slip.name
                    detail: [...Array.from(slip.lines), slip.more].filter(part => part).join(", ")
                    leads: false
                    ruled: index < rows.count - 1
                    onClicked: list.tickets.open(slip.ticketId)
                    Button {
                        visible: text !== ""
                        enabled: !order.slip.busy
                        font: Type.smallStrong
                        text: order.slip.done
                        onClicked: list.tickets.serve(order.slip.ticketId)
                    }
                }
            }
            Label {
                x: Space.large
                width: parent.width - 2 * x
                height: 64
                visible: rows.count === 0
                wrapMode: Text.Wrap
                text: "Dishes the kitchen marks ready show up here."
                font: Type.small
                color: Colors.muted
            }
        }
    }
}
