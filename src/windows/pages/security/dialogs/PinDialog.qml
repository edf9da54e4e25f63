import QtQuick
import Tillora.Windows

// Asks for one's own PIN.
Dialog {
    id: dialog
    required property PinForm form
    title: "Enter your PIN"
    maximumWidth: 380
    confirmLabel: ""
    Column {
        width: dialog.availableWidth
        spacing: 20
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: dialog.form.message
        }
        PinPad {
            width: parent.width
            focus: true
            onOpened: dialog.form.accept()
        }
    }
}
