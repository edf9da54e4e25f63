// With sales that wait for a colleague.
import QtQuick
import ".."
import Tillora.Windows

OuterWindow {
    varies: true
    page: WinSignInPage {
        id: signIn
        Component.onCompleted: controller.usePhone()
    }
}
