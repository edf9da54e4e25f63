pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What is in stock, and the chosen item beside it.
FocusScope {
    id: page
    required property string restaurantId
    property InventoryController stock: InventoryController { restaurantId: page.restaurantId }
    property string chosen                   // whose page is open, or was before a form
    readonly property alias pages: both
    function find(): void { tools.find() }
    function open(name: string): void { (T.StackView.view as PageStack).open(name, {}) }
    function show(itemId: string): void {
        chosen = itemId
        both.open("WinStockItemPage", {restaurantId, itemId})
    }
    function edit(itemId: string): void { both.open("WinItemForm", {restaurantId, itemId}) }

    component Way: Button {              // beside an open item the icons go, then the words: the list below stays where it is
        id: way
        required property string name
        required property string sign
        readonly property bool bare: header.width < 700
        icon.name: bare || header.width >= 780 ? sign : ""
        text: bare ? "" : name
        Accessible.name: name
        Tip { text: way.bare ? way.name : ""; wanted: way.hovered }
    }

    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        formWidth: 460
        onFinished: (result, was) => {
            if (result?.edit)
                return page.edit(result.edit)
            if (was.page !== "WinItemForm" || result === null)       // closed, or deleted
                page.chosen = ""
            if (page.chosen !== "")
                page.show(page.chosen)       // back to the item that was open
        }
        Item {
            anchors { fill: parent; margins: Space.page }
            WinPageHeader {
                id: header
                width: parent.width
                title: "Inventory"
                subtitle: page.stock.summary
                Way { name: "Purchases"; sign: Icons.cart; visible: String(Navigation.fileOf("WinPurchasesPage")) !== ""; onClicked: page.open("WinPurchasesPage") }
                Way { name: "Stock reports"; sign: Icons.reports; visible: page.stock.seesReports; onClicked: page.open("WinStockReportsPage") }
                Way { name: "Count stock"; sign: Icons.list; visible: page.stock.canCount; onClicked: page.open("WinCountStockPage") }
                Button { main: true; icon.name: Icons.add; text: "Add item"; visible: page.stock.canAdd; onClicked: page.edit("") }
            }
            WinFilterBar {
                id: tools
                anchors { top: header.bottom; topMargin: Space.medium }
                placeholderText: "Search items"
                options: page.stock.filters
                selected: page.stock.filter
                onChanged: filter => page.stock.filter = filter
                onSearched: text => page.stock.search = text
                onSearchLeft: isDone => items.goToFirst(isDone)
            }
            StockTable {
                id: items
                anchors { top: tools.bottom; topMargin: Space.medium }
                width: parent.width
                height: Math.min(implicitHeight, parent.height - y)
                visible: page.stock.found > 0
                items: page.stock.rows
                narrowedBy: `${page.stock.search} ${page.stock.filter}`
                narrow: both.shown !== null || width < 720
                chosen: both.shown?.itemId ?? ""
                onOpened: itemId => page.show(itemId)
            }
            WinEmpty {
                anchors { top: tools.bottom; topMargin: Space.medium }
                width: parent.width
                visible: page.stock.ready && page.stock.found === 0
                framed: true
                icon: Icons.inventory
                title: page.stock.emptyTitle
                message: page.stock.emptyMessage
                action: page.stock.canAdd && page.stock.count === 0 ? "Add item" : ""
                onActed: page.edit("")
            }
        }
    }
}
