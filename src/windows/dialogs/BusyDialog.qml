import QtQuick
import Tillora.Kit
import Tillora.Windows

// The page waits until something is done.
Dialog {
    id: dialog
    required property string label
    confirmLabel: ""
    cancelLabel: ""
    closePolicy: Dialog.NoAutoClose
    exit: Transition {}                  // at once: what is typed from here on is for the page
    Row {
        spacing: Space.large
        ProgressRing { id: ring }
        Label {
            width: dialog.availableWidth - ring.width - Space.large
            wrapMode: Text.Wrap
            text: dialog.label
        }
    }
}
