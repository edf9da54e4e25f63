import QtQuick
import ".."
import Tillora.Windows

OuterWindow {
    page: WinVerifyPage {
        target: codeTarget
        Component.onCompleted: controller.edit("408")
    }
}
