import QtQuick
import Tillora.Kit
import Tillora.Windows

// Adds a customer to the restaurant's list.
Dialog {
    id: dialog
    required property NewCustomerForm form
    required property string initialName
    required property string initialPhone
    maximumWidth: 480
    title: "New customer"
    confirmLabel: "Add customer"
    canConfirm: !form.saving
    onConfirmed: form.save(name.text, phone.text, address.text)
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        WinField {
            id: name
            label: "Name"
            text: dialog.initialName
            error: dialog.form.nameError
            maximumLength: Math.max(60, dialog.initialName.length)
            autofocus: dialog.initialName === ""
            onChanged: dialog.form.nameError = ""
            onSubmitted: dialog.confirmed()
        }
        WinField {
            id: phone
            label: "Phone"
            text: dialog.initialPhone
            error: dialog.form.phoneError
            autofocus: dialog.initialName !== ""
            onChanged: dialog.form.phoneError = ""       // it is being put right
            onSubmitted: dialog.confirmed()
        }
        WinTextBox {
            id: address
            label: "Address (for delivery)"
            minLines: 2
            maxLines: 3
        }
    }
}
