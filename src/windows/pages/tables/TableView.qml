pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// One table: what was ordered, how far the kitchen is, and what comes next.
FocusScope {
    id: view
    required property string restaurantId
    required property string tableId
    property bool embedded: false            // beside the floor
    readonly property alias body: body
    signal moved(string tableId)
    signal closed()
    signal ordering(var start)
    property TableController order: TableController {
        restaurantId: view.restaurantId
        tableId: view.tableId
        onMoved: tableId => view.moved(tableId)
        onLeft: view.closed()
        onOrdering: start => view.ordering(start)
    }

    TableHead {
        id: head
        x: Space.page
        y: view.embedded ? Space.page : 24
        width: parent.width - 2 * Space.page
        order: view.order
        embedded: view.embedded
        onClosed: view.closed()
    }
    TableCommands {
        id: commands
        anchors { top: head.bottom; topMargin: Space.tiny }
        x: Space.page - inset
        width: head.width + 2 * inset
        visible: !view.order.isFree && view.order.canBill
        order: view.order
    }
    OrderNotes {
        id: notes
        anchors { top: commands.visible ? commands.bottom : head.bottom; topMargin: Space.tiny }
        x: Space.page
        width: head.width
        visible: !view.order.isFree
        order: view.order
    }
    Divider {
        id: edge
        anchors { top: notes.bottom; topMargin: Space.medium; left: parent.left; right: parent.right; margins: view.embedded ? 0 : Space.medium }
        visible: !view.order.isFree
    }
    ScrollPane {
        id: body
        anchors { top: edge.bottom; bottom: foot.visible ? foot.top : parent.bottom; left: parent.left; right: parent.right }
        visible: !view.order.isFree
        margin: Space.medium
        above: Space.medium
        below: Space.large
        spacing: 10
        InfoBar {
            width: parent.width
            visible: message !== ""
            tone: Tint.Warning
            message: view.order.notice
        }
        Repeater {
            model: view.order.batches
            OrderCard {
                order: view.order
                onStageWanted: row => stages.openFor(row)
            }
        }
        Column {
            width: parent.width
            visible: view.order.parts.length > 0
            spacing: Space.tiny
            Label { text: "Split bills"; font: Type.strong; Accessible.role: Accessible.Heading }
            Repeater {
                model: view.order.parts
                WinIconLabel {
                    required property string modelData
                    icon: Icons.receipt
                    iconColor: WinPalette.textSecondary
                    label: modelData
                }
            }
        }
    }
    StageMenu {
        id: stages
        onPicked: (line, stage) => view.order.setStage(line.lineId, stage)
    }
    TableFoot {
        id: foot
        anchors.bottom: parent.bottom
        width: parent.width
        visible: !view.order.isFree && view.order.canBill
        embedded: view.embedded
        order: view.order
    }
    Column {
        anchors.centerIn: parent
        width: parent.width - 2 * Space.page
        visible: view.order.isFree
        spacing: Space.large
        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            name: Icons.tables
            size: 28
            color: WinPalette.textTertiary
        }
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: `${view.order.title} is free.`
            font: Type.strong
        }
        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: view.order.canBill
            main: true
            icon.name: Icons.add
            text: "New KOT"
            onClicked: view.order.newKot()
        }
    }
}
