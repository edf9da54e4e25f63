import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Takes a customer's money, pays it back, or puts their balance right.
Dialog {
    id: dialog
    required property CustomerMoneyForm form
    maximumWidth: 440
    title: form.title
    confirmLabel: form.saveLabel
    canConfirm: !form.saving
    onConfirmed: form.save()
    onAboutToShow: amount.selectAll()        // another amount is typed anew
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: dialog.form.intro
            color: WinPalette.textSecondary
        }
        WinSegmented {
            width: parent.width
            visible: dialog.form.directions.length > 0
            expand: true
            segments: dialog.form.directions
            selected: dialog.form.adds
            onChanged: adds => dialog.form.adds = adds
        }
        WinLabeled {
            label: "Amount"
            error: dialog.form.error
            AmountField {
                id: amount
                width: parent.width
                focus: true
                label: "Amount"
                prefix: dialog.form.symbol
                text: dialog.form.amount
                invalid: dialog.form.error !== ""
                onChanged: text => dialog.form.amount = text
                onAccepted: if (dialog.canConfirm) dialog.confirmed()
            }
        }
        WinSelect {
            visible: dialog.form.accountLabel !== ""
            label: dialog.form.accountLabel
            options: dialog.form.accounts
            value: dialog.form.accountId
            onChanged: accountId => dialog.form.accountId = accountId
            onSubmitted: if (dialog.canConfirm) dialog.confirmed()
        }
        WinField {
            label: "Note"
            optional: true
            maximumLength: 80
            text: dialog.form.note
            onChanged: text => dialog.form.note = text
            onSubmitted: if (dialog.canConfirm) dialog.confirmed()
        }
    }
}
