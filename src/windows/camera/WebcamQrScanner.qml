pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// A webcam's picture, and the QR codes that are held before it.
Rectangle {
    id: view
    property QrScanner scanner: QrScanner {
        onFound: text => view.found(text)
    }
    signal found(string text)
    radius: 8
    color: "black"
    LivePicture {
        anchors.fill: parent
        radius: view.radius
        picture: view.scanner.picture
    }
    Item {                               // where to hold the code: the corners of a square
        id: finder
        anchors.centerIn: parent
        width: Math.round(parent.width * 0.4)
        height: width
        visible: !view.scanner.starting && view.scanner.problem === ""
        Repeater {
            model: 4
            Item {
                id: corner
                required property int index
                readonly property bool atRight: index % 2 === 1
                readonly property bool atFoot: index > 1
                x: atRight ? finder.width - width : 0
                y: atFoot ? finder.height - height : 0
                width: 36
                height: 36
                clip: true
                Rectangle {
                    x: corner.atRight ? -36 : 0
                    y: corner.atFoot ? -36 : 0
                    width: 72
                    height: 72
                    radius: 8
                    color: "transparent"
                    border.width: 3
                    border.color: "#4cc38a"
                }
            }
        }
    }
    ProgressRing {
        anchors.centerIn: parent
        visible: view.scanner.starting
        color: "white"
    }
    ScanErrorView {
        anchors.centerIn: parent
        width: parent.width - 2 * Space.page
        visible: message !== ""
        message: view.scanner.problem
        action: "Try again"
        onActed: view.scanner.restart()
    }
    Button {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Space.medium }
        visible: view.scanner.canSwitch
        icon.name: Icons.switchCamera
        text: "Use another camera"
        onClicked: view.scanner.useOther()
    }
}
