pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What was ordered, what came and has to be paid, and from whom. The chosen purchase stands beside the list.
FocusScope {
    id: page
    required property string restaurantId
    property PurchasesController purchases: PurchasesController { restaurantId: page.restaurantId }
    readonly property alias pages: both
    function write(properties: var): void { (T.StackView.view as PageStack).open("WinPurchaseForm", properties) }
    function edit(supplierId: string): void { supplierDialog.createObject(page, {restaurantId, supplierId}) }

    Component { id: supplierDialog; WinSupplierDialog {} }
    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        ScrollPane {
            id: pane
            anchors.fill: parent
            margin: Space.page
            above: Space.page
            below: Space.page
            spacing: Space.medium
            onContentYChanged: if (contentHeight - contentY - height < 300) page.purchases.reached()
            WinPageHeader {
                width: parent.width
                title: "Purchases"
                Button { icon.name: Icons.customers; text: "Add supplier"; onClicked: page.edit("") }
                Button { icon.name: Icons.receipt; text: "Supplier bill"; onClicked: page.write({isBill: true}) }
                Button { main: true; icon.name: Icons.add; text: "New order"; onClicked: page.write({isBill: false}) }
            }
            WinTabs {
                tabs: [{value: "orders", text: `Orders · ${page.purchases.orderCount}`}, {value: "toPay", text: `To pay · ${page.purchases.owedCount + page.purchases.oldBillCount}`},
                       {value: "received", text: "Received"}, {value: "suppliers", text: `Suppliers · ${page.purchases.supplierCount}`}]
                selected: page.purchases.view
                onChanged: view => page.purchases.view = view
            }
            InfoBar {
                width: parent.width
                visible: page.purchases.view === "toPay" && page.purchases.owed !== ""
                title: `${page.purchases.owed} owed to suppliers`
                message: "Pay on the phone: Inventory → Purchases."
            }
            Row {
                visible: page.purchases.view === "toPay" && page.purchases.oldBillCount > 0
                spacing: 6
                Label { id: owed; text: page.purchases.oldBills; font: Type.title }
                Label { anchors.baseline: owed.baseline; text: "Older unpaid bills"; color: WinPalette.textSecondary }
            }
            RowsCard {
                visible: page.purchases.view !== "suppliers" && !page.purchases.isEmpty
                Repeater {
                    model: page.purchases.purchases
                    PurchaseEntry {
                        id: entry
                        plain: page.purchases.view === "toPay"
                        selected: both.shown?.purchaseKey === entry.purchaseKey
                        onClicked: both.open("WinPurchasePage", {restaurantId: page.restaurantId, purchaseKey: entry.purchaseKey})
                    }
                }
            }
            WinEmpty {
                width: parent.width
                visible: page.purchases.view !== "suppliers" && page.purchases.isEmpty && (page.purchases.view !== "toPay" || page.purchases.owed === "")
                framed: true
                icon: Icons.inventory
                title: page.purchases.emptyTitle
                message: page.purchases.whyEmpty
                action: page.purchases.view === "orders" ? "New order" : page.purchases.view === "received" ? "Supplier bill" : ""
                onActed: page.write({isBill: page.purchases.view === "received"})
            }
            RowsCard {
                visible: page.purchases.view === "suppliers" && page.purchases.supplierCount > 0
                Repeater {
                    model: page.purchases.suppliers
                    RecordRow {
                        id: supplier
                        required property string supplierId
                        required property string name
                        required property string initials
                        required property string phone
                        required property string contact
                        title: name
                        detail: contact
                        lead: WinMonogram { size: 32; quiet: true; text: supplier.initials }
                        trailing: IconButton { visible: supplier.phone !== ""; icon.name: Icons.phone; text: "Call"; onClicked: page.purchases.call(supplier.phone) }
                        onClicked: page.edit(supplierId)
                    }
                }
            }
            WinEmpty {
                width: parent.width
                visible: page.purchases.view === "suppliers" && page.purchases.supplierCount === 0
                framed: true
                icon: Icons.customers
                title: page.purchases.emptyTitle
                message: "Add the people you buy from: vegetables, dairy, meat, gas. Purchase orders go to them on WhatsApp."
                action: "Add supplier"
                onActed: page.edit("")
            }
            InfoBar {
                width: parent.width
                visible: page.purchases.view === "orders" && page.purchases.lowCount > 0
                tone: Tint.Warning
                title: page.purchases.lowTitle
                message: page.purchases.lowNames
                action: page.purchases.orderLow
                onActed: page.write({isBill: false, fillsLow: true})
            }
        }
    }
    Connections {
        target: both.form as WinPurchasePage
        function onFormWanted(properties: var): void { page.write(properties) }
    }
}
