import QtQuick
import ".."
import Tillora.Windows

OuterWindow {
    page: WinContactPage {
        Component.onCompleted: {
            controller.edit("asha@spiceroute")
            controller.send()
        }
    }
}
