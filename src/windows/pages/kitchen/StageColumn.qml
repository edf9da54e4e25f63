pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The tickets of one stage, one below the other.
Item {
    id: column
    required property int stage
    required property var tickets        // a model
    required property KitchenController kitchen
    readonly property int count: kitchen.stages[stage].count
    readonly property StageLook look: StageLook { stage: column.stage }
    Accessible.role: Accessible.Pane
    Accessible.name: look.label
    Rectangle {
        id: dot
        anchors.verticalCenter: name.verticalCenter
        x: 2
        width: 8
        height: 8
        radius: 4
        color: column.look.dot
    }
    Label {
        id: name
        x: dot.width + Space.medium
        height: 24
        text: column.look.label
        font: Type.strong
    }
    WinBadge {
        anchors { left: name.right; leftMargin: Space.small; verticalCenter: name.verticalCenter }
        text: column.count
    }
    WinKitchenEmpty {
        y: 36
        width: parent.width
        visible: column.count === 0
        stage: column.stage
    }
    ScrollPane {
        id: pane
        anchors { fill: parent; topMargin: 36; rightMargin: -Space.medium }      // its bar lies between the columns
        below: Space.page
        spacing: 10
        readonly property real unseen: contentHeight - contentY - height       // below what shows
        onUnseenChanged: settling.start()
        Timer {
            id: settling
            interval: 1
            onTriggered: {
                pane.layOut()                // until then its end seems near
                if (pane.visible && pane.unseen < pane.height)
                    column.kitchen.showMore(column.stage)
            }
        }
        Repeater {
            model: column.tickets
            WinTicketCard {
                width: column.width
                stage: column.stage
                kitchen: column.kitchen
            }
        }
    }
}
