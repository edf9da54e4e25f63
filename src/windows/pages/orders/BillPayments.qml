pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// How a saved bill was paid.
Column {
    id: payments
    required property BillController bill
    width: parent?.width ?? 0
    Label {
        bottomPadding: Space.tiny
        text: "Paid by"
        font: Type.strong
        Accessible.role: Accessible.Heading
    }
    Label {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        text: payments.bill.unpaid ? "Payment pending. Pick how it was paid once the customer pays."
                                   : payments.bill.payments.length === 0 ? "Nothing to pay" : ""
        color: WinPalette.textSecondary
    }
    Repeater {
        model: payments.bill.payments
        WinKeyValue {
            required property var modelData
            label: modelData.label
            value: modelData.value
        }
    }
}
