import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Why an order comes back.
Sheet {
    id: sheet
    required property NotDeliveredForm form
    title: `Couldn't deliver ${form.label}`
    subtitle: "It goes back to the restaurant and they decide what next. Bring the order back."
    confirmLabel: "Not delivered"
    danger: true
    canConfirm: form.canSave
    onConfirmed: form.save()
    Column {
        width: parent.width
        spacing: Space.medium
        OptionBox {
            options: sheet.form.reasons
            selected: sheet.form.reason
            onChanged: value => {
                sheet.form.reason = value
                if (sheet.form.asksOther)
                    words.forceActiveFocus()
            }
        }
        FormField {
            label: "What happened"
            visible: sheet.form.asksOther
            TextField { id: words; label: "What happened"; width: parent.width; maximumLength: 80; text: sheet.form.other; onTextEdited: sheet.form.other = text }
        }
    }
}
