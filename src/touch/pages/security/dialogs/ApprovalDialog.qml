import QtQuick
import Tillora.Kit
import Tillora.Touch

// The owner or a manager types their PIN for what this person may not do alone.
Dialog {
    id: dialog
    required property ApprovalForm form
    icon: Icons.lock
    warns: true
    title: "Manager approval"
    message: form.message
    confirmLabel: form.busy ? "Checking…" : "Approve"
    canConfirm: !form.busy && field.text.length >= 4
    onConfirmed: form.approve(field.text)
    FormField {
        width: parent.width
        label: "Owner or manager PIN"
        error: dialog.form.error
        PinField {
            id: field
            width: parent.width
            label: "Owner or manager PIN"
            focus: true
            invalid: dialog.form.error !== ""
            onTextEdited: dialog.form.typing()
            onAccepted: if (dialog.canConfirm) dialog.confirmed()
        }
    }
    Caption { width: parent.width; topPadding: Space.small; visible: text !== ""; wrapMode: Text.Wrap; text: dialog.form.advice }
    Connections {
        target: dialog.form
        function onRefused(): void {
            field.clear()
            field.forceActiveFocus()     // "Approve" had it
        }
    }
}
