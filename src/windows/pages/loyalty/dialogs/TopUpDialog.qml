import QtQuick
import Tillora.Kit
import Tillora.Windows

// Takes money for a customer's wallet.
Dialog {
    id: dialog
    required property TopUpForm form
    title: "Top up wallet"
    maximumWidth: 440
    confirmLabel: "Top up"
    canConfirm: !form.saving
    onConfirmed: form.save()
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: dialog.form.intro
            color: WinPalette.textSecondary
        }
        WinAmountField {
            label: "Amount"
            autofocus: true
            prefix: dialog.form.symbol
            text: dialog.form.amount
            help: dialog.form.help
            error: dialog.form.error
            onChanged: text => dialog.form.amount = text
            onSubmitted: if (dialog.canConfirm) dialog.confirmed()
        }
        WinSelect {
            label: "Paid into"
            placeholderText: "Choose"
            options: dialog.form.accounts
            value: dialog.form.accountId
            onChanged: accountId => dialog.form.accountId = accountId
            onSubmitted: if (dialog.canConfirm) dialog.confirmed()
        }
    }
}
