import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Asks before a bill is cancelled, and why it is.
Dialog {
    id: dialog
    required property CancelBillForm form
    maximumWidth: 480
    title: form.title
    confirmLabel: "Cancel bill"
    cancelLabel: "Keep bill"
    danger: true
    onConfirmed: form.confirm()
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: dialog.form.message
        }
        WinLabeled {
            label: "Reason (optional)"
            TextField {
                id: field
                width: parent.width
                focus: true
                label: "Reason (optional)"
                maximumLength: 120
                onTextChanged: dialog.form.reason = text
                onAccepted: dialog.confirmed()
            }
        }
        WinChips {
            options: dialog.form.reasons
            selected: dialog.form.chosen
            onChanged: reason => {
                field.text = reason
                field.forceActiveFocus()
            }
        }
    }
}
