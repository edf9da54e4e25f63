import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Until somebody at the host has answered.
Dialog {
    id: dialog
    required property JoinForm form
    title: form.title
    confirmLabel: ""
    Row {
        spacing: Space.large
        ProgressRing { id: ring }
        Label {
            width: dialog.availableWidth - ring.width - Space.large
            wrapMode: Text.Wrap
            text: "Someone at the host taps Allow on its Local network screen (it waits up to a minute)."
        }
    }
}
