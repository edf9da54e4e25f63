import QtQuick
import ".."
import Tillora.Windows

OuterWindow {
    page: WinStaffJoinPage {
        Component.onCompleted: controller.edit("K7M")
    }
}
