import QtQuick
import Tillora.Kit
import Tillora.Touch

// Takes money for a customer's wallet.
Sheet {
    id: dialog
    required property TopUpForm form
    title: "Top up wallet"
    subtitle: form.intro
    confirmLabel: form.saving ? "Saving…" : "Top up"
    canConfirm: !form.saving
    unsaved: form.amount !== ""
    onConfirmed: {
        form.save()
        if (form.error !== "")
            amount.forceActiveFocus()
    }
    Column {
        width: parent.width
        spacing: 14
        FormText {
            id: amount
            label: "Amount"
            autofocus: true
            hints: Qt.ImhFormattedNumbersOnly
            validator: NumberRule {}
            prefix: dialog.form.symbol
            text: dialog.form.amount
            help: dialog.form.help
            error: dialog.form.error
            onChanged: text => dialog.form.amount = text
        }
        Box {
            PickRow {
                text: "Paid into"
                options: Array.from(dialog.form.accounts)
                selected: dialog.form.accountId
                placeholderText: "Cash"
                onChanged: accountId => dialog.form.accountId = accountId
            }
        }
    }
}
