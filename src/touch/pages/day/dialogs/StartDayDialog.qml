import QtQuick
import Tillora.Kit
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
        FormField {
            label: "Opening cash (float)"
            help: dialog.form.hint
            TextField {
                width: parent.width
                focus: true
                label: "Opening cash (float)"
                prefix: dialog.form.symbol
                inputMethodHints: Qt.ImhFormattedNumbersOnly
                text: dialog.form.cash
                onTextEdited: dialog.form.cash = text
                onAccepted: if (dialog.canConfirm) dialog.confirmed()
            }
        }
        FormText {
            label: "Note"
            optional: true
            maximumLength: 200
            text: dialog.form.note
            onChanged: text => dialog.form.note = text
        }
    }
}
