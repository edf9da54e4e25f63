pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The tables that have not been billed, the longest wait first.
CardSurface {
    id: card
    required property var orders         // a model of {tableId, initials, title, detail, due}
    readonly property bool opens: String(Navigation.fileOf("WinTablePage")) !== ""
    readonly property alias count: list.count
    signal opened(string tableId)
    implicitHeight: list.contentHeight + 2
    EntryList {
        id: list
        anchors { fill: parent; margins: 1 }
        model: card.orders
        delegate: WinRow {
            id: order
            required property int index
            required property string tableId
            required property string initials
            required property string title
            required property string detail
            required property string due
            label: title
            implicitHeight: 52
            horizontalPadding: Space.large
            onClicked: if (card.opens) card.opened(tableId)
            WinMonogram {
                id: mark
                anchors.verticalCenter: parent.verticalCenter
                text: order.initials
                quiet: true
            }
            Column {
                anchors { left: mark.right; leftMargin: Space.medium; right: due.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
                Label {
                    width: parent.width
                    text: order.title
                    font: Type.strong
                }
                Caption {
                    width: parent.width
                    text: order.detail
                }
            }
            WinAmount {
                id: due
                anchors { right: arrow.left; rightMargin: card.opens ? Space.medium : 0; verticalCenter: parent.verticalCenter }
                text: order.due
            }
            Icon {
                id: arrow
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                width: card.opens ? size : 0
                visible: card.opens
                name: Icons.chevronRight
                color: WinPalette.textTertiary
            }
            Divider {
                parent: order
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                visible: order.index < list.count - 1
            }
        }
    }
}
