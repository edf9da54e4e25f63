import QtQuick
import ".."
import Tillora.Windows

OuterWindow {
    varies: true
    page: WinVerifyPage {
        target: codeTarget
        Component.onCompleted: controller.edit("408")
    }
}
