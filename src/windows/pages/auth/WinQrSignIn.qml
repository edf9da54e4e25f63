import Tillora.Windows

// Signs this computer in from a phone or by a link of the web app.
QrSignInCard {
    id: panel
    required property bool inFront       // its page is
    property QrSignInController controller: QrSignInController { active: panel.inFront }
    code: controller.code
    error: controller.error
    stopped: controller.stopped
    busy: controller.busy
    onCodeWanted: controller.showCode()
}
