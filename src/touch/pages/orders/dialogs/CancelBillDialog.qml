import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks before a bill is cancelled, and why it is.
Dialog {
    id: dialog
    required property CancelBillForm form
    icon: Icons.unavailable
    title: form.title
    message: form.message
    confirmLabel: "Cancel bill"
    cancelLabel: "Keep bill"
    danger: true
    onConfirmed: form.confirm()
    Column {
        width: parent.width
        spacing: Space.small
        TextField {
            id: field
            width: parent.width
            label: "Reason (optional)"
            placeholderText: label
            maximumLength: 120
            onTextChanged: dialog.form.reason = text
            onAccepted: dialog.confirmed()
        }
        Chips {
            options: dialog.form.reasons
            selected: dialog.form.chosen
            onChanged: reason => field.text = reason
        }
    }
}
