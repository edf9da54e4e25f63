import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks for a first and a last day.
Dialog {
    id: dialog
    required property PeriodForm form
    title: "Show entries from"
    confirmLabel: "Show"
    onConfirmed: form.show()
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        WinLabeled {
            label: "From"
            DayField {
                width: parent.width
                label: "From"
                calendar: dialog.form.calendar
                value: dialog.form.from
                onChanged: day => dialog.form.setFrom(day)
            }
        }
        WinLabeled {
            label: "To"
            DayField {
                width: parent.width
                label: "To"
                calendar: dialog.form.calendar
                value: dialog.form.to
                onChanged: day => dialog.form.setTo(day)
            }
        }
    }
}
