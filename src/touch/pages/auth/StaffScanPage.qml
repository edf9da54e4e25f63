import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Reads the owner's join code with the camera, or from a picture of it.
FocusScope {
    id: page
    required property StaffJoinController controller
    readonly property bool coversNavigation: true
    Component.onCompleted: controller.otherQr = false        // that was the last scan
    Connections {
        target: page.controller
        function onTaken(): void { Navigation.pop() }
    }
    CameraScanner {
        anchors.fill: parent
        onFound: text => page.controller.take(text)
    }
    Item {
        x: Space.small
        width: parent.width - 2 * x
        height: Size.bar
        IconButton {
            anchors.verticalCenter: parent.verticalCenter
            icon.name: Icons.back
            text: "Back"
            ink: "white"
            onClicked: Routes.goBack()
        }
        OverButton {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            icon.name: Icons.folder
            text: "Open a picture of the code"
            onClicked: page.controller.openPicture()
        }
    }
    EvenText {
        anchors { bottom: parent.bottom; bottomMargin: 32 }
        most: Math.min(parent.width - 2 * Space.page, 340)
        text: page.controller.otherQr ? "That isn’t a Tillora join code.\nScan the QR on the owner’s phone." : "Hold the owner’s phone up to the webcam"
        font: Type.strong
        color: "white"
    }
}
