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
    WinKitchenEmpty {
        anchors.centerIn: parent
        width: 400
        visible: grid.kitchen.stages[grid.stage].count === 0
        stage: grid.stage
    }
    ScrollPane {
        anchors { fill: parent; rightMargin: -Space.page }       // its bar lies beside the cards
        below: Space.page
        readonly property real unseen: contentHeight - contentY - height       // below what shows
        onUnseenChanged: if (unseen < height) grid.kitchen.showMore(grid.stage)
        Item {
            width: parent.width
            height: childrenRect.height
            Repeater {
                id: cards
                model: grid.tickets
                WinTicketCard {
                    required property int index
                    // itemAt() doesn't tell when another card stands there; the stages do, whenever tickets came or went
                    readonly property Item above: grid.kitchen.stages && index >= grid.columns ? cards.itemAt(index - grid.columns) : null
                    x: index % grid.columns * (width + Space.medium)
                    y: above ? above.y + above.height + Space.medium : 0
                    width: (grid.width - (grid.columns - 1) * Space.medium) / grid.columns
                    stage: grid.stage
                    kitchen: grid.kitchen
                }
            }
        }
    }
}
