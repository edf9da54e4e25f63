pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// One order or supplier's bill, and what is next for it.
DetailPage {
    id: page
    required property string restaurantId
    required property string purchaseKey
    property PurchaseController purchase: PurchaseController {
        restaurantId: page.restaurantId
        purchaseKey: page.purchaseKey
        onFormWanted: form => page.formWanted(form)
        onDone: page.finished(undefined)
    }
    readonly property bool gone: purchase.gone
    onGoneChanged: if (gone) finished(undefined)
    signal formWanted(var properties)
    RecordHead {
        id: head
        visible: page.purchase.known
        margin: page.margin
        wide: page.wide
        title: page.purchase.title
        detail: page.purchase.status
        lead: WinMonogram { size: 40; text: page.purchase.initials }
        IconButton { visible: page.purchase.mayOrder; icon.name: Icons.edit; text: "Edit order"; onClicked: page.purchase.act("edit") }
        IconButton { visible: !page.wide; icon.name: Icons.close; icon.width: 12; text: "Close"; onClicked: page.finished(undefined) }
    }
    ScrollPane {
        anchors { top: head.bottom; bottom: foot.visible ? foot.top : parent.bottom; left: parent.left; right: parent.right }
        visible: page.purchase.known
        margin: page.margin
        above: Space.large
        below: Space.page
        maximumWidth: page.wide ? 720 : 0
        spacing: Space.medium
        Label { text: "Items"; font: Type.strong; Accessible.role: Accessible.Heading }
        Panel {
            Repeater {
                model: page.purchase.lines
                Item {
                    id: line
                    required property var modelData          // {name, quantity, unit, amount}
                    width: parent?.width ?? 0
                    implicitHeight: 30
                    Label { anchors { left: parent.left; right: quantity.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter } text: line.modelData.name }
                    WinQuantity {
                        id: quantity
                        anchors { right: parent.right; rightMargin: 84; verticalCenter: parent.verticalCenter }
                        number: line.modelData.quantity
                        unit: line.modelData.unit
                        font: Type.body
                        ink: WinPalette.textSecondary
                    }
                    WinAmount { anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: line.modelData.amount }
                }
            }
            WinKeyValue { visible: page.purchase.total !== ""; lined: true; bold: true; label: "Total"; value: page.purchase.total }
        }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.purchase.note; color: WinPalette.textSecondary }
    }
    PageFoot {
        id: foot
        visible: page.purchase.isOpen || page.purchase.canPay
        margin: page.margin
        maximumWidth: page.wide ? 720 : 0
        start: Button { x: -leftPadding; visible: page.purchase.mayOrder; enabled: !page.purchase.busy; quiet: true; danger: true; text: "Cancel order"; onClicked: page.purchase.askToCancel() }
        Button { visible: page.purchase.isOpen; icon.name: Icons.chat; text: "Send to supplier"; onClicked: page.purchase.send() }
        Button { visible: page.purchase.mayOrder; enabled: !page.purchase.busy; main: true; icon.name: Icons.inventory; text: "Receive"; onClicked: page.purchase.act("receive") }
        Button { visible: page.purchase.canPay; enabled: !page.purchase.busy; main: true; text: `Pay ${page.purchase.total}`; onClicked: page.purchase.act("pay") }
    }
}
