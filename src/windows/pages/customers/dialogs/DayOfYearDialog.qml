import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Asks for a day of each year.
Dialog {
    id: dialog
    required property DayOfYearForm form
    maximumWidth: 440
    title: form.title
    confirmLabel: "Done"
    canConfirm: form.day > 0
    removeLabel: form.removable ? "Remove" : ""
    onConfirmed: form.confirm()
    onRemoved: form.remove()
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label {
            text: dialog.form.heading
            color: WinPalette.textSecondary
        }
        Row {
            id: fields
            readonly property real part: (width - 2 * spacing) / 5
            width: parent.width
            spacing: Space.small
            WinSelect {
                width: fields.part
                label: "Day"
                autofocus: true
                placeholderText: "Day"
                options: Array.from({length: dialog.form.days}, (none, i) => ({value: i + 1, text: String(i + 1)}))
                value: dialog.form.day
                onChanged: day => dialog.form.day = day
                onSubmitted: if (dialog.canConfirm) dialog.confirmed()
            }
            WinSelect {
                width: 2 * fields.part
                label: "Month"
                options: dialog.form.months
                value: dialog.form.month
                onChanged: month => dialog.form.month = month
                onSubmitted: if (dialog.canConfirm) dialog.confirmed()
            }
            WinSelect {
                width: 2 * fields.part
                label: "Year"
                options: dialog.form.years
                value: dialog.form.year
                onChanged: year => dialog.form.year = year
                onSubmitted: if (dialog.canConfirm) dialog.confirmed()
            }
        }
    }
}
