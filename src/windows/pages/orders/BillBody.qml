pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Everything about one saved bill, from its total down to how it was paid.
Column {
    id: body
    required property BillController bill
    readonly property bool knowsCustomers: String(Navigation.fileOf("WinCustomerPage")) !== ""
    signal customerWanted()
    width: parent?.width ?? 0

    component Gap: Item { implicitWidth: 1 }

    Label {
        width: parent.width
        text: body.bill.total
        font: body.bill.cancelled ? Type.struckTotal : Type.total
        color: body.bill.cancelled ? WinPalette.textTertiary : WinPalette.text
    }
    Gap { height: Space.small; visible: pay.visible }
    Button {
        id: pay                          // in sight, however much was ordered
        visible: body.bill.canPay
        main: true
        enabled: !body.bill.busy
        icon.name: Icons.cash
        text: `Take payment · ${body.bill.due}`
        onClicked: body.bill.takePayment()
    }
    BillNotices { bill: body.bill }
    Gap { height: Space.medium }
    Repeater {
        model: body.bill.facts
        WinKeyValue {
            id: fact
            required property var modelData
            readonly property bool leads: body.knowsCustomers && (modelData.leads ?? false)
            label: modelData.label
            value: leads ? "" : modelData.value
            LinkButton {
                width: Math.min(implicitWidth, fact.half)
                visible: fact.leads
                text: fact.modelData.value
                onClicked: body.customerWanted()
            }
        }
    }
    Gap { height: Space.small }
    Divider { width: parent.width }
    Gap { height: Space.small }
    Repeater {
        model: body.bill.lines
        BillLineRow {
            required property var modelData
            line: modelData
        }
    }
    Gap { height: 10 }
    Panel {
        Repeater {
            model: body.bill.sums
            WinKeyValue {
                required property var modelData
                label: modelData.label
                value: modelData.value
                bold: modelData.strong
                lined: bold
            }
        }
    }
    Gap { height: 14 }
    BillPayments { bill: body.bill }
    Gap { height: loyalty.visible ? 14 : 0 }
    BillLoyalty { id: loyalty; bill: body.bill }
}
