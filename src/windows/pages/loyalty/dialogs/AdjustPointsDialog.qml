import QtQuick
import Tillora.Kit
import Tillora.Windows

// Gives a customer points, or takes some.
Dialog {
    id: dialog
    required property AdjustPointsForm form
    title: "Adjust points"
    canConfirm: !form.saving
    onConfirmed: form.save()
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        WinSegmented {
            width: parent.width
            expand: true
            segments: [{value: false, text: "Add"}, {value: true, text: "Take away"}]
            selected: dialog.form.takes
            onChanged: takes => dialog.form.takes = takes
        }
        WinAmountField {
            label: "Points"
            autofocus: true
            decimals: 0
            digits: 7
            text: dialog.form.points
            help: dialog.form.held
            error: dialog.form.error
            onChanged: text => dialog.form.points = text
            onSubmitted: if (dialog.canConfirm) dialog.confirmed()
        }
        WinField {
            label: "Reason"
            optional: true
            placeholderText: "Goodwill, correction…"
            maximumLength: 80
            text: dialog.form.reason
            onChanged: text => dialog.form.reason = text
            onSubmitted: if (dialog.canConfirm) dialog.confirmed()
        }
    }
}
