import QtQuick
import ".."
import Tillora.Windows

OuterWindow {
    page: WinSignInPage {
        id: signIn
        Component.onCompleted: controller.usePhone()
    }
}
