pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One supplier: what they are owed and since when, and how it came to that. Pulled down, it fetches what is new.
Page {
    id: page
    required property string restaurantId
    required property string supplierId
    property SupplierController supplier: SupplierController {
        restaurantId: page.restaurantId
        supplierId: page.supplierId
        onOrderWanted: Navigation.push("PurchaseFormPage", {restaurantId: page.restaurantId, isBill: false, supplierId: page.supplierId})
    }
    readonly property var balance: supplier.balance
    title: supplier.known ? supplier.name : "Supplier"
    tinted: true
    actions: [
        IconButton {
            visible: page.supplier.known && page.supplier.canEdit
            icon.name: Icons.edit
            text: "Edit supplier"
            onClicked: Routes.ask("SupplierSheet", {restaurantId: page.restaurantId, supplierId: page.supplierId}, null)
        },
        IconButton {
            visible: page.supplier.known && page.supplier.actions.length > 0
            icon.name: Icons.more
            text: "More"
            onClicked: menu.open()
            Menu { id: menu; options: page.supplier.actions; onPicked: action => page.supplier.act(action) }
        }
    ]
    component BillRows: Box {
        id: list
        required property var bills
        Repeater {
            model: list.bills
            Entry {
                id: bill
                required property var modelData
                text: modelData.text
                leads: false
                ruled: false
                enabled: modelData.purchaseKey !== ""
                detail: modelData.detail
                onClicked: Navigation.push("PurchasePage", {restaurantId: page.restaurantId, purchaseKey: modelData.purchaseKey})
                Label { text: bill.modelData.amount; font: Type.strong; color: bill.modelData.late ? Colors.danger : Colors.ink }
            }
        }
    }
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: page.supplier.known
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.small
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.supplier.refresh()
        DuePanel {
            text: page.balance.text ?? ""
            value: page.balance.value ?? ""
            detail: page.balance.detail ?? ""
            partlyLate: page.balance.late ?? false
            paid: page.balance.paid ?? false
        }
        Row {
            id: ages
            width: parent.width
            visible: page.supplier.ages.length > 0
            Repeater {
                model: page.supplier.ages
                Column {
                    id: age
                    required property var modelData
                    width: ages.width / 4
                    Caption { width: parent.width - 4; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 10; text: age.modelData.text }
                    Label { width: parent.width - 4; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 12; text: age.modelData.value; font: Type.strong; color: age.modelData.none ? Colors.muted : age.modelData.late ? Colors.danger : Colors.ink }
                }
            }
        }
        Row {
            id: ways
            width: parent.width
            visible: page.supplier.ways.length > 0
            spacing: Space.small
            Repeater {
                model: page.supplier.ways
                PictureButton {
                    required property var modelData
                    width: (ways.width - 8 * (page.supplier.ways.length - 1)) / page.supplier.ways.length
                    icon.name: modelData.icon
                    text: modelData.text
                    onClicked: page.supplier.act(modelData.value)
                }
            }
        }
        SectionRule { text: "Open bills" }
        Caption { visible: page.supplier.openBills.length === 0; text: "No bills to pay." }
        BillRows { visible: bills.length > 0; bills: page.supplier.openBills }
        Card {
            visible: page.supplier.seesMoney
            title: "Statement"
            LedgerEntries { ledger: page.supplier; whyEmpty: page.supplier.whyEmpty; goesOn: true }
        }
        SectionRule { visible: page.supplier.billCount > 0; text: `Bills · ${page.supplier.billCount}` }
        BillRows { visible: bills.length > 0; bills: page.supplier.bills }
        SectionRule { visible: page.supplier.details !== ""; text: "Details" }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.supplier.details; color: Colors.inkSoft }
    }
    EmptyState { anchors.verticalCenter: parent.verticalCenter; visible: page.supplier.gone; icon: Icons.customers; title: "This supplier is not on this device." }
    ActionBar {
        id: foot
        visible: page.supplier.known && page.supplier.seesMoney
        Button { width: parent.width; main: true; icon.name: Icons.cash; text: page.supplier.payLabel; onClicked: page.supplier.act("pay") }
    }
}
