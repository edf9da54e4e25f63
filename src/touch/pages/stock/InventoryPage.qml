pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What lies in the store room, and what of it has to be bought or used.
Page {
    id: page
    required property string restaurantId
    property InventoryController stock: InventoryController { restaurantId: page.restaurantId }
    readonly property real margin: Fit.margin(width)
    readonly property var ways: Array.of(
        {value: "TransfersPage", icon: Icons.move, text: "Transfers between outlets", open: stock.canTransfer},
        {value: "ProductionPage", icon: Icons.cooking, text: "Production", open: stock.canProduce},
        {value: "StockReportsPage", icon: Icons.reports, text: "Stock reports", open: stock.seesReports}).filter(way => way.open && has(way.value))
    title: "Inventory"
    actions: [
        Button { visible: page.has("PurchasesPage"); quiet: true; text: "Purchases"; onClicked: page.open("PurchasesPage", {}) },
        IconButton {
            visible: page.ways.length > 0
            icon.name: Icons.more
            text: "More"
            onClicked: menu.open()
            Menu { id: menu; options: page.ways; onPicked: name => page.open(name, {}) }
        }
    ]
    T.StackView.onActivated: stock.findOutlets()
    function has(name: string): bool { return String(Navigation.fileOf(name)) !== "" }
    function open(name: string, properties: var): void { Navigation.push(name, Object.assign({restaurantId}, properties)) }

    Column {
        id: head
        width: parent.width
        topPadding: Space.tiny
        bottomPadding: 6
        spacing: 10
        TextField {
            x: page.margin
            width: parent.width - 2 * x
            label: "Search items"
            placeholderText: label
            icon: Icons.search
            clearLabel: "Clear search"
            onTextEdited: page.stock.search = text
        }
        Chips {
            x: 0
            width: parent.width
            margin: page.margin
            options: Array.from(page.stock.filters).map(filter => ({value: filter.value, text: `${filter.text} · ${filter.count}`}))
            selected: page.stock.filter
            onChanged: filter => page.stock.filter = filter
        }
        Caption { x: page.margin; visible: text !== ""; text: page.stock.summary }
    }
    Divider { anchors.top: head.bottom; color: Colors.line }
    ListView {
        id: list
        anchors { top: head.bottom; topMargin: 1; bottom: foot.top }
        width: parent.width
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        reuseItems: true
        model: page.stock.rows
        delegate: StockEntry {
            width: list.width
            margin: page.margin
            onClicked: page.open("StockItemPage", {itemId})
        }
    }
    EmptyState {
        anchors { top: head.bottom; topMargin: Space.large }
        x: page.margin
        width: parent.width - 2 * x
        visible: page.stock.ready && page.stock.found === 0
        icon: Icons.inventory
        title: page.stock.emptyTitle
        message: page.stock.emptyMessage
    }
    ActionBar {
        id: foot
        visible: page.stock.canAdd && Keyboard.height === 0
        Row {
            id: ways
            width: parent.width
            spacing: Space.small
            Button {
                id: counting
                width: (ways.width - 8) * 0.45
                height: Size.action
                visible: page.stock.canCount
                text: "Count stock"
                onClicked: page.open("CountStockPage", {})
            }
            Button {
                width: counting.visible ? (ways.width - 8) * 0.55 : ways.width
                main: true
                icon.name: Icons.add
                text: "Add item"
                onClicked: page.open("ItemFormPage", {})
            }
        }
    }
}
