pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Touch

// The tickets in columns, each below the shortest one so far. The same cards stay when the columns change: nobody's slide is
// cut short by a turned tablet.
Item {
    id: cardsOf
    required property KitchenController board
    required property var picks              // ticket id to the ids of its picked lines
    required property int columns
    property bool listed: false              // from edge to edge of a phone
    readonly property int gap: listed ? 8 : 12
    readonly property real each: (width - (columns - 1) * gap) / columns
    readonly property var places: deal()
    signal picked(string ticketId, var lineIds)
    implicitHeight: childrenRect.height

    function guess(ticket: var): int {       // about how high it will be
        const lines = [...ticket.dishes, ...ticket.others]
        const remarks = lines.filter(line => line.variant).length + lines.filter(line => line.note).length
        return 150 + 40 * lines.length + 18 * remarks + (ticket.note ? 44 : 0) + (ticket.delivery ? 22 : 0)
    }
    function deal(): var {                   // for each ticket its column, and the ticket above it
        const filled = Array.from({length: columns}, () => ({height: 0, last: -1}))
        return Array.from(board.tickets).map((ticket, index) => {
            let best = 0
            for (let column = 1; column < columns; ++column)
                if (filled[column].height < filled[best].height - 40)
                    best = column
            const above = filled[best].last
            filled[best] = {height: filled[best].height + guess(ticket) + 12, last: index}
            return {column: best, above}
        })
    }

    Repeater {
        id: cards
        model: cardsOf.board.shown
        TicketCard {
            required property int index
            readonly property var place: cardsOf.places[index] ?? {column: 0, above: -1}      // while it goes
            readonly property Item above: place.above < 0 ? null : cards.itemAt(place.above)
            x: place.column * (cardsOf.each + cardsOf.gap)
            y: above ? above.y + above.height + cardsOf.gap : 0
            width: cardsOf.each
            board: cardsOf.board
            picks: cardsOf.picks[ticket.ticketId] ?? []
            stage: cardsOf.board.stage
            listed: cardsOf.listed
            onPicked: lineIds => cardsOf.picked(ticket.ticketId, lineIds)
        }
    }
}
