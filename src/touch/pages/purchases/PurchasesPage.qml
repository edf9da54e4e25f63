pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What was ordered, what came, and what is still to be paid to whom.
Page {
    id: page
    required property string restaurantId
    property PurchasesController buying: PurchasesController { restaurantId: page.restaurantId }
    readonly property bool people: buying.view === "toPay" || buying.view === "suppliers"
    readonly property bool single: !people || (buying.view === "toPay" && buying.oldBillCount > 0)
    function write(properties: var): void { Navigation.push("PurchaseFormPage", Object.assign({restaurantId}, properties)) }
    title: "Purchases"
    tinted: true
    actions: Button { visible: page.buying.canSetTds; quiet: true; text: "TDS"; Accessible.name: "TDS on supplier payments"; onClicked: Routes.ask("TdsSettingsSheet", {restaurantId: page.restaurantId}, null) }
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        margin: Fit.margin(width)
        above: Space.small
        below: Space.large
        spacing: Space.medium
        onContentYChanged: if (contentHeight - contentY - height < 300) page.buying.reached()
        Chips {
            margin: Fit.margin(page.width)
            options: [{value: "orders", text: `Orders · ${page.buying.orderCount}`},
                      {value: "toPay", text: `To pay · ${page.buying.owedCount + page.buying.oldBillCount}`, icon: page.buying.overdue === "" ? "" : Icons.warning},
                      {value: "received", text: "Bills"}, {value: "suppliers", text: `Suppliers · ${page.buying.supplierCount}`}]
            selected: page.buying.view
            onChanged: view => page.buying.view = view
        }
        StateCard {
            visible: page.buying.view === "orders" && page.buying.lowCount > 0
            tone: Tint.Warning
            text: page.buying.lowTitle
            detail: page.buying.lowNames
            action: page.buying.orderLow
            onActionWanted: page.write({isBill: false, fillsLow: true})
        }
        DuePanel { visible: page.buying.view === "toPay" && page.buying.owed !== ""; text: "Owed to suppliers"; value: page.buying.owed; detail: page.buying.overdue; partlyLate: true }
        StateCard {
            visible: page.buying.view === "toPay" && page.buying.tdsDue !== ""
            tone: Tint.Warning
            text: `TDS to deposit ${page.buying.tdsDue}`
            action: page.buying.canDeposit ? "Deposit" : ""
            onActionWanted: Routes.ask("TdsDepositSheet", {restaurantId: page.restaurantId}, null)
        }
        Label {
            width: parent.width
            visible: page.buying.view === "suppliers" && page.buying.owed !== ""
            wrapMode: Text.Wrap
            text: page.buying.overdue === "" ? `${page.buying.owed} owed to suppliers` : Fit.parts(`${page.buying.owed} owed to suppliers · ${page.buying.overdue}`)
            font: Type.strong
            color: page.buying.overdue === "" ? Colors.ink : Colors.danger
        }
        Box {
            visible: page.people && suppliers.count > 0
            Repeater {
                id: suppliers
                model: page.buying.suppliers
                Entry {
                    id: supplier
                    required property string supplierId
                    required property string name
                    required property string terms
                    required property string amount
                    required property string under
                    required property bool late
                    required property bool ahead
                    text: name
                    tag: late ? "Overdue" : ""
                    detail: terms
                    leads: false
                    ruled: false
                    Accessible.description: Array.of(amount, under, tag, terms).filter(part => part !== "").join(", ")
                    onClicked: Navigation.push("SupplierPage", {restaurantId: page.restaurantId, supplierId})
                    Column {
                        Label { anchors.right: parent.right; text: supplier.amount; font: Type.strong; color: supplier.ahead ? Colors.brandInk : Colors.ink }
                        Label { anchors.right: parent.right; text: supplier.under; font: Type.caption; color: Colors.muted }
                    }
                }
            }
        }
        EmptyState { visible: page.people && suppliers.count === 0 && !page.single; icon: Icons.customers; title: page.buying.emptyTitle; message: page.buying.whyNobody }
        SectionRule { visible: page.people && page.single; text: "Older unpaid bills" }
        Box {
            visible: page.single && !page.buying.isEmpty
            Repeater {
                model: page.buying.purchases
                RecordEntry {
                    id: entry
                    required property string purchaseKey
                    required property string title
                    required property string summary
                    required property string total
                    required property string items
                    required property bool owed
                    required detail
                    required tag
                    text: title
                    note: summary
                    amount: total
                    under: items
                    tone: owed ? Tint.Danger : Tint.Warning
                    onClicked: Navigation.push("PurchasePage", {restaurantId: page.restaurantId, purchaseKey: entry.purchaseKey})
                }
            }
        }
        EmptyState { visible: !page.people && page.buying.isEmpty; icon: Icons.receipt; title: page.buying.emptyTitle; message: page.buying.whyEmpty }
    }
    ActionBar {
        id: foot
        Row {
            id: ways
            width: parent.width
            spacing: Space.small
            Button { width: (ways.width - 8) * 0.45; height: Size.action; visible: !page.people; text: "Supplier bill"; onClicked: page.write({isBill: true}) }
            Button {
                width: page.people ? ways.width : (ways.width - 8) * 0.55
                main: true
                icon.name: Icons.add
                text: page.people ? "Add supplier" : "New order"
                onClicked: {
                    if (page.people)
                        Routes.ask("SupplierSheet", {restaurantId: page.restaurantId, supplierId: ""}, null)
                    else
                        page.write({isBill: false})
                }
            }
        }
    }
}
