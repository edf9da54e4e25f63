import QtQuick
import Tillora.Touch

// Asks for one's own PIN.
KeysDialog {
    id: dialog
    required property PinForm form
    title: "Enter your PIN"
    hint: form.message
    PinPad {
        width: parent.width
        keyHeight: dialog.low ? 44 : 50
        focus: true
        onOpened: dialog.form.accept()
    }
}
