pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What the camera sees, dark but for the square in which a QR code is held.
Rectangle {
    id: view
    property QrScanner scanner: QrScanner { onFound: text => view.found(text) }
    signal found(string text)
    color: "black"
    LivePicture {
        anchors.fill: parent
        picture: view.scanner.picture
    }
    Item {
        id: finder
        anchors.centerIn: parent
        width: Math.max(180, Math.min(320, Math.min(view.width, view.height) * 0.68))
        height: width
        visible: !view.scanner.starting && view.scanner.problem === ""
        Rectangle {                          // its border dims all around the square
            readonly property real around: Math.max(view.width, view.height)
            anchors { fill: parent; margins: -around }
            radius: 24 + around
            color: "transparent"
            border { width: around; color: "#8a000000" }
        }
        Rectangle {
            anchors.fill: parent
            radius: 24
            color: "transparent"
            border { width: 3; color: Colors.focus }
        }
    }
    Icon {
        anchors.centerIn: parent
        visible: view.scanner.starting
        name: Icons.ring
        size: 40
        color: "white"
        RotationAnimation on rotation { running: view.scanner.starting && !Motion.reduced; loops: Animation.Infinite; from: 0; to: 360; duration: 1100 }
    }
    Column {
        anchors.centerIn: parent
        width: Math.min(360, parent.width - 2 * Space.page)
        visible: view.scanner.problem !== ""
        spacing: Space.large
        Icon { anchors.horizontalCenter: parent.horizontalCenter; name: Icons.camera; size: 32; color: "white" }
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: view.scanner.problem
            color: "white"
        }
        OverButton {
            anchors.horizontalCenter: parent.horizontalCenter
            text: "Try again"
            onClicked: view.scanner.restart()
        }
    }
    OverButton {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 104 }
        visible: view.scanner.canSwitch
        icon.name: Icons.switchCamera
        text: "Use another camera"
        onClicked: view.scanner.useOther()
    }
}
