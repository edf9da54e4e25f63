pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The stock items. Beside an open one cost and alert level are left out: they stand there.
CardSurface {
    id: card
    required property var items          // the rows of an InventoryController
    required property string chosen
    required property bool narrow
    readonly property alias count: table.count
    property alias narrowedBy: table.narrowedBy
    signal opened(string itemId)
    implicitHeight: table.implicitHeight + 2
    function goToFirst(opens: bool): void { table.goToFirst(opens) }

    component NameCell: Item {
        id: cell
        required property StockRow row
        width: row.cells[0]?.width ?? 0
        implicitHeight: Math.max(30, texts.height)
        WinMonogram { id: tile; anchors.verticalCenter: parent.verticalCenter; size: 30; quiet: true; text: cell.row.initials }
        Column {
            id: texts
            anchors { left: tile.right; leftMargin: Space.medium; right: parent.right; verticalCenter: parent.verticalCenter }
            Label { width: parent.width; text: cell.row.name; font: Type.strong }
            Caption { width: parent.width; visible: cell.row.expires !== ""; text: cell.row.expires }
        }
    }
    component StatusCell: Item {             // its text stands below the name of the column
        id: cell
        required property StockRow row
        implicitHeight: badge.height
        WinBadge {
            id: badge
            x: -8
            visible: text !== ""
            text: cell.row.status
            tone: cell.row.tone
            HoverHandler { id: pointer }
            Tip { text: cell.row.hint; wanted: pointer.hovered }
        }
    }
    component StockRow: TableRow {
        required property string itemId
        required property string name
        required property string initials
        required property string expires
        required property string quantity
        required property string unit
        required property string cost
        required property string value
        required property string alert
        required property string status
        required property int tone
        required property string hint
        readonly property color ink: quantity.startsWith("-") ? WinPalette.dangerInk : WinPalette.text
        label: name
        implicitHeight: 46
        selected: itemId === card.chosen
        onClicked: card.opened(itemId)
    }

    Table {
        id: table
        anchors { fill: parent; margins: 1 }
        columns: card.narrow ? [{text: "Item", flex: 5}, {text: "In stock", width: 116, right: true}, {text: "Value", width: 88, right: true}, {text: "", width: 16}, {text: "Status", width: 104}]
                             : [{text: "Item", flex: 4}, {text: "In stock", flex: 2, right: true}, {text: "Cost", flex: 2, right: true}, {text: "Value", flex: 2, right: true}, {text: "", width: 24}, {text: "Alert at", flex: 1.5}, {text: "Status", flex: 2}]
        model: card.items
        delegate: card.narrow ? four : all
    }
    Component {
        id: all
        StockRow {
            id: item
            NameCell { row: item }
            WinQuantity { number: item.quantity; unit: item.unit; ink: item.ink }
            Label { text: item.cost; color: WinPalette.textSecondary }
            Label { text: item.value }
            Item {}
            Label { text: item.alert; color: WinPalette.textSecondary }
            StatusCell { row: item }
        }
    }
    Component {
        id: four
        StockRow {
            id: item
            NameCell { row: item }
            WinQuantity { number: item.quantity; unit: item.unit; ink: item.ink }
            Label { text: item.value }
            Item {}
            StatusCell { row: item }
        }
    }
}
