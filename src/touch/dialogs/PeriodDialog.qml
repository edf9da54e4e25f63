import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks for a first and a last day.
Sheet {
    id: dialog
    required property PeriodForm form
    property int end: 0                      // the one that the calendar sets: 0 the first, 1 the last
    title: "Show entries from"
    confirmLabel: "Show"
    onConfirmed: form.show()
    Column {
        width: parent.width
        spacing: Space.medium
        SegmentedTabs {
            options: [{value: 0, text: `From ${dialog.form.fromText}`}, {value: 1, text: `To ${dialog.form.toText}`}]
            selected: dialog.end
            onChanged: value => {
                dialog.end = value
                calendar.show(value === 0 ? dialog.form.from : dialog.form.to)
            }
        }
        MonthPager {
            id: calendar
            calendar: dialog.form.calendar
            from: dialog.form.from
            to: dialog.form.to
            onPicked: day => {
                if (dialog.end === 0)
                    dialog.form.setFrom(day)
                else
                    dialog.form.setTo(day)
                dialog.end = 1
            }
        }
    }
}
