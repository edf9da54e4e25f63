import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// What becomes of the items on a bill that is left. A click outside goes back to them.
Dialog {
    id: dialog
    required property var form           // answered: whether they are kept
    title: "Leave this bill?"
    maximumWidth: 440
    closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutside
    onConfirmed: form.answered(true)
    footer: DialogButtons {
        confirmLabel: "Save for later"
        cancelLabel: "Discard"
        onConfirmed: dialog.confirmed()
        onCancelled: dialog.form.answered(false)
    }
    Label {
        width: dialog.availableWidth
        wrapMode: Text.Wrap
        text: "Save it for later to finish it from the Counter, or discard the items on it."
    }
}
