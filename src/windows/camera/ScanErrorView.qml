import QtQuick
import Tillora.Kit
import Tillora.Windows

// What stands where a webcam's picture would be.
Column {
    id: view
    required property string message
    property string action
    signal acted()
    spacing: Space.medium
    Icon {
        anchors.horizontalCenter: parent.horizontalCenter
        name: Icons.camera
        size: 28
        color: "white"
    }
    Label {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: view.message
        color: "white"
    }
    Button {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: text !== ""
        main: true
        text: view.action
        onClicked: view.acted()
    }
}
