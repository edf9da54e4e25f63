import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Takes a customer's money, pays it back, or puts their balance right.
Sheet {
    id: dialog
    required property CustomerMoneyForm form
    title: form.title
    subtitle: form.intro
    confirmLabel: form.saving ? "Saving…" : form.saveLabel
    canConfirm: !form.saving
    unsaved: form?.unsaved ?? false         // also while it goes
    onConfirmed: {
        form.save()
        if (form.error !== "")
            amount.forceActiveFocus()
    }
    onAboutToShow: amount.selectAll()        // another amount is typed anew
    Column {
        width: parent.width
        spacing: Space.large
        SegmentedTabs {
            visible: dialog.form.directions.length > 0
            options: dialog.form.directions
            selected: dialog.form.adds
            onChanged: adds => dialog.form.adds = adds
        }
        FormField {
            label: "Amount"
            error: dialog.form.error
            TextField {
                id: amount
                width: parent.width
                focus: true
                label: "Amount"
                prefix: dialog.form.symbol
                inputMethodHints: Qt.ImhFormattedNumbersOnly
                text: dialog.form.amount
                invalid: dialog.form.error !== ""
                onTextEdited: dialog.form.amount = text
                onAccepted: if (dialog.canConfirm) dialog.confirmed()
            }
        }
        Box {
            visible: dialog.form.accountLabel !== ""
            PickRow {
                text: dialog.form.accountLabel
                options: dialog.form.accounts
                selected: dialog.form.accountId
                placeholderText: "Cash"
                onChanged: accountId => dialog.form.accountId = accountId
            }
        }
        FormField {
            label: "Note"
            optional: true
            TextField {
                width: parent.width
                label: "Note"
                maximumLength: 80
                text: dialog.form.note
                onTextEdited: dialog.form.note = text
            }
        }
    }
}
