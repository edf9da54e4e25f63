import QtQuick
import Tillora.Windows

// Yes or no. Closing it is a no.
Dialog {
    id: dialog
    property string message
    property bool interrupts: false
    signal answered(var yes)
    readonly property Timer unread: Timer { interval: 400; running: dialog.interrupts }
    canConfirm: !unread.running
    soon: interrupts
    onConfirmed: {
        answered(true)
        accept()
    }
    Label {
        width: dialog.availableWidth
        wrapMode: Text.Wrap
        text: dialog.message
    }
}
