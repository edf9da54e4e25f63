import QtQuick
import Tillora.Kit
import Tillora.Windows

// The owner or a manager types their PIN for what this person may not do alone.
Dialog {
    id: dialog
    required property ApprovalForm form
    title: "Manager approval"
    maximumWidth: 400
    confirmLabel: form.busy ? "Checking…" : "Approve"
    canConfirm: !form.busy && field.text.length >= 4
    onConfirmed: form.approve(field.text)
    Column {
        width: dialog.availableWidth
        spacing: Space.large
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: dialog.form.message
        }
        WinLabeled {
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
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: dialog.form.advice }
    }
    Connections {
        target: dialog.form
        function onRefused(): void {
            field.clear()
            field.forceActiveFocus()     // "Approve" had it
        }
    }
}
