pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Expenses by day. Beside an open one the account stands below the note.
CardSurface {
    id: card
    required property var expenses       // the rows of an ExpensesController
    required property var sums           // by day
    required property string chosen
    readonly property bool wide: width >= 800
    readonly property alias count: table.count
    property alias narrowedBy: table.narrowedBy
    signal opened(string expenseId)
    implicitHeight: table.implicitHeight + 2

    component Entry: TableRow {
        id: row
        required property string expenseId
        required property string category
        required property string iconName
        required property string detail
        required property string note
        required property string account
        required property string amount
        required property string mark
        required property bool cancelled
        label: `${category}, ${amount}`
        implicitHeight: 52
        opacity: cancelled ? 0.6 : 1
        enabled: !cancelled
        selected: expenseId === card.chosen
        onClicked: card.opened(expenseId)
    }
    component NameCell: Item {
        id: cell
        required property Entry row
        width: row.cells[0]?.width ?? 0
        implicitHeight: 36
        WinThumb { id: tile; anchors.verticalCenter: parent.verticalCenter; size: 32; tone: Tint.Neutral; icon: cell.row.iconName }
        Column {
            anchors { left: tile.right; leftMargin: Space.medium; right: parent.right; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
            Row {
                width: parent.width
                spacing: Space.small
                Label { width: Math.min(implicitWidth, parent.width - (mark.visible ? mark.width + parent.spacing : 0)); text: cell.row.category; font: Type.strong }
                WinBadge { id: mark; visible: text !== ""; implicitHeight: 20; text: cell.row.mark; tone: cell.row.cancelled ? Tint.Danger : Tint.Neutral }
            }
            Caption { width: parent.width; text: cell.row.detail }
        }
    }
    Table {
        id: table
        anchors { fill: parent; margins: 1 }
        columns: card.wide ? [{text: "Category", flex: 4}, {text: "Note", flex: 4}, {text: "Paid from", flex: 2}, {text: "Amount", width: 110, right: true}]
                           : [{text: "Category", flex: 5}, {text: "Note", flex: 4}, {text: "Amount", width: 96, right: true}]
        model: card.expenses
        sums: card.sums
        section.property: "day"
        delegate: card.wide ? four : three
    }
    Component {
        id: four
        Entry {
            id: expense
            NameCell { row: expense }
            Label { text: expense.note; color: WinPalette.textSecondary; wrapMode: Text.Wrap; maximumLineCount: 2 }
            Label { text: expense.account }
            WinAmount { text: expense.amount; struck: expense.cancelled }
        }
    }
    Component {
        id: three
        Entry {
            id: expense
            NameCell { row: expense }
            Column {
                width: expense.cells[1]?.width ?? 0
                Label { width: parent.width; visible: text !== ""; text: expense.note; color: WinPalette.textSecondary }
                Caption { width: parent.width; text: expense.account }
            }
            WinAmount { text: expense.amount; struck: expense.cancelled }
        }
    }
}
