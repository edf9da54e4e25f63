import QtQuick
import Tillora.Touch

// Gives a customer points, or takes some.
Sheet {
    id: dialog
    required property AdjustPointsForm form
    title: "Adjust points"
    confirmLabel: form.saving ? "Saving…" : "Save"
    canConfirm: !form.saving
    unsaved: form.points !== ""
    onConfirmed: {
        form.save()
        if (form.error !== "")
            points.forceActiveFocus()
    }
    Column {
        width: parent.width
        spacing: 14
        SegmentedTabs {
            options: [{value: false, text: "Add"}, {value: true, text: "Take away"}]
            selected: dialog.form.takes
            onChanged: takes => dialog.form.takes = takes
        }
        FormText {
            id: points
            label: "Points"
            autofocus: true
            hints: Qt.ImhDigitsOnly
            validator: TextRule { characters: "0-9."; most: 7 }
            text: dialog.form.points
            help: dialog.form.held
            error: dialog.form.error
            onChanged: text => dialog.form.points = text
        }
        FormText {
            label: "Reason"
            optional: true
            placeholderText: "Goodwill, correction…"
            maximumLength: 80
            text: dialog.form.reason
            onChanged: text => dialog.form.reason = text
        }
    }
}
