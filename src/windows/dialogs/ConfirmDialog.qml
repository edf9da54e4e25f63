import QtQuick
import Tillora.Windows

// Yes or no. Closing it is a no.
Dialog {
    id: dialog
    property string message
    property bool interrupts: false      // what somebody was doing: it is seen before it takes an answer
    signal answered(var yes)
    enterConfirms: !danger
    onVisibleChanged: if (visible && !enterConfirms) (footer as DialogButtons).stay()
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
