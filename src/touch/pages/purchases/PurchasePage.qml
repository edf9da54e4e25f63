pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One order or supplier's bill: what is still to be paid, and what came.
Page {
    id: page
    required property string restaurantId
    required property string purchaseKey
    property PurchaseController purchase: PurchaseController {
        restaurantId: page.restaurantId
        purchaseKey: page.purchaseKey
        onFormWanted: form => Navigation.push("PurchaseFormPage", Object.assign({restaurantId: page.restaurantId}, form))
        onSupplierWanted: supplierId => Navigation.push("SupplierPage", {restaurantId: page.restaurantId, supplierId})
        onDone: Navigation.pop()
    }
    readonly property var due: purchase.due
    readonly property var next: purchase.next
    title: purchase.known ? purchase.label : "Purchase"
    tinted: true
    actions: [
        IconButton { visible: page.purchase.isOpen; icon.name: Icons.chat; text: "Send to supplier"; onClicked: page.purchase.send() },
        IconButton {
            visible: page.purchase.actions.length > 0
            icon.name: Icons.more
            text: "More"
            onClicked: menu.open()
            Menu { id: menu; options: page.purchase.actions; onPicked: action => page.purchase.act(action) }
        }
    ]
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: page.purchase.known
        above: 10
        below: Space.large
        spacing: 10
        SettingsCard {
            Caption { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(page.purchase.status) }
            DuePanel {
                visible: page.due.text !== undefined
                text: page.due.text ?? ""
                value: page.due.value ?? ""
                detail: page.due.detail ?? ""
                late: page.due.late ?? false
                paid: page.due.paid ?? false
                action: page.due.supplier ?? ""
                onActionWanted: page.purchase.act("supplier")
            }
        }
        SettingsCard {
            title: "Items"
            Column {
                width: parent.width
                Repeater {
                    model: page.purchase.lines
                    Item {
                        id: line
                        required property var modelData
                        width: parent?.width ?? 0
                        height: words.height + 16
                        Column {
                            id: words
                            y: 8
                            width: parent.width - value.width - Space.medium
                            Label { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(`${line.modelData.name} · ${line.modelData.quantity} ${line.modelData.unit}`) }
                            Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: Fit.parts(line.modelData.detail); font: Type.caption; color: line.modelData.back ? Colors.danger : line.modelData.short ? Colors.warning : Colors.muted }
                        }
                        Label { id: value; anchors.right: parent.right; y: 8; text: line.modelData.amount; font: Type.link }
                    }
                }
                Divider { visible: page.purchase.total !== ""; color: Colors.line }
                Item {
                    width: parent.width
                    height: 44
                    visible: page.purchase.total !== ""
                    Label { height: parent.height; text: page.purchase.isOpen ? "Estimated total" : "Total"; font: Type.strong }
                    Label { anchors.right: parent.right; height: parent.height; text: page.purchase.total; font: Type.title }
                }
            }
            Remark { iconName: Icons.note; text: page.purchase.note; ink: Colors.inkSoft }
        }
    }
    ActionBar {
        id: foot
        least: Space.page
        visible: page.next.text !== undefined
        Button { width: parent.width; main: true; enabled: !page.purchase.busy; icon.name: page.next.icon ?? ""; text: page.next.text ?? ""; onClicked: page.purchase.act(page.next.value) }
    }
}
