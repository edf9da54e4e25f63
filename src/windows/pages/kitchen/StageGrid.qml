pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The tickets of one stage side by side, where there is no room for all stages.
Item {
    id: grid
    required property int stage
    required property var tickets        // a model
    required property KitchenController kitchen
    readonly property int columns: Math.max(1, Math.min(6, Math.floor((width + Space.medium) / 332)))
    // By heights alone: while tickets change places, cards that ask each other where they stand would go round in circles.
    function above(index: int): real {
        let room = 0
        for (let card = index - columns; card >= 0; card -= columns)
            room += (cards.itemAt(card)?.height ?? 0) + Space.medium
        return room
    }
    WinKitchenEmpty {
        anchors.centerIn: parent
        width: 400
        visible: grid.kitchen.stages[grid.stage].count === 0
        stage: grid.stage
    }
    ScrollPane {
        id: pane
        anchors { fill: parent; rightMargin: -Space.page }       // its bar lies beside the cards
        below: Space.page
        readonly property real unseen: contentHeight - contentY - height       // below what shows
        onUnseenChanged: settling.start()
        Timer {
            id: settling
            interval: 1
            onTriggered: {
                pane.layOut()                // until then its end seems near
                if (pane.visible && pane.unseen < pane.height)
                    grid.kitchen.showMore(grid.stage)
            }
        }
        Item {
            width: parent.width
            height: childrenRect.height
            Repeater {
                id: cards
                model: grid.tickets
                WinTicketCard {
                    required property int index
                    x: index % grid.columns * (width + Space.medium)
                    y: grid.kitchen.stages ? grid.above(index) : 0         // itemAt() doesn't tell when another card stands there; the stages do
                    width: (grid.width - (grid.columns - 1) * Space.medium) / grid.columns
                    stage: grid.stage
                    kitchen: grid.kitchen
                }
            }
        }
    }
}
