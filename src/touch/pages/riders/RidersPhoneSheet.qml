import QtQuick
import Tillora.Pages
import Tillora.Touch

// The number that customers may call. None is an answer, too.
Sheet {
    id: sheet
    required property RidersPhoneForm form
    title: "Your phone for customers"
    subtitle: "Customers see it on their order page while you are bringing their order, so they can call you. Optional; kept on this phone."
    confirmLabel: "Save"
    canConfirm: form.canSave
    onConfirmed: form.save()
    pinned: Button { width: parent.width; quiet: true; text: "Skip"; onClicked: sheet.form.skip() }
    FormField {
        label: "Mobile number"
        TextField {
            label: "Mobile number"
            width: parent.width
            focus: true
            prefix: sheet.form.prefix
            maximumLength: sheet.form.mostDigits
            inputMethodHints: Qt.ImhDigitsOnly
            validator: RegularExpressionValidator { regularExpression: /\d*/ }
            text: sheet.form.digits
            onTextEdited: sheet.form.digits = text
        }
    }
}
