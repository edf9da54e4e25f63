import QtQuick
import Tillora.Pages
import Tillora.Touch

// Before the first bill of a day: how much cash is in the drawer.
Sheet {
    id: dialog
    required property StartDayForm form
    title: "Start the day"
    subtitle: form.message
    canConfirm: !form.busy
    confirmLabel: form.busy ? "Starting…" : "Start day"
    onConfirmed: form.begin()
    Column {
        width: parent.width
        spacing: Space.large
        FormText {
            label: "Opening cash (float)"
            help: dialog.form.hint
            autofocus: true
            focus: true
            prefix: dialog.form.symbol
            hints: Qt.ImhFormattedNumbersOnly
            text: dialog.form.cash
            onChanged: text => dialog.form.cash = text
        }
        FormText {
            label: "Note (optional)"
            maximumLength: 200
            text: dialog.form.note
            onChanged: text => dialog.form.note = text
        }
    }
}
