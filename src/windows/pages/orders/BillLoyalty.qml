pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What a bill meant for its customer's points and wallet, and what they have now.
Column {
    id: loyalty
    required property BillController bill
    width: parent?.width ?? 0
    visible: bill.loyalty.length + bill.customerNow.length > 0
    spacing: Space.small

    component Rows: Column {
        property alias model: rows.model
        width: parent?.width ?? 0
        Repeater {
            id: rows
            WinKeyValue {
                required property var modelData
                label: modelData.label
                value: modelData.value
            }
        }
    }

    Label {
        text: "Loyalty & wallet"
        font: Type.strong
        Accessible.role: Accessible.Heading
    }
    Panel {
        Rows { model: loyalty.bill.loyalty }
        Divider {
            width: parent.width
            visible: loyalty.bill.loyalty.length > 0 && loyalty.bill.customerNow.length > 0
        }
        Label {
            width: parent.width
            topPadding: 6
            visible: loyalty.bill.customerNow.length > 0
            text: `${loyalty.bill.customer} now`
            font: Type.strong
        }
        Rows { model: loyalty.bill.customerNow }
    }
}
