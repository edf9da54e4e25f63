import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Until somebody at the host has answered.
Dialog {
    id: dialog
    required property JoinForm form
    icon: Icons.network
    title: form.title
    message: "Someone at the host taps Allow on its Local network screen (it waits up to a minute)."
    confirmLabel: ""
    closePolicy: Dialog.CloseOnEscape
    Spinner { anchors.horizontalCenter: parent?.horizontalCenter }
}
