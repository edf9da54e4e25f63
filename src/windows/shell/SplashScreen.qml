import QtQuick
import Tillora.Kit
import Tillora.Windows

// The product's name while the till finds out who is signed in.
FocusScope {
    id: splash
    property SplashController controller: SplashController {}
    Image {
        anchors.fill: parent
        source: "qrc:/brand/splash.svg"
        fillMode: Image.PreserveAspectCrop
        sourceSize.width: 1600
    }
    Column {
        anchors.centerIn: parent
        spacing: 10
        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 116
            height: 116
            radius: 26
            color: "white"
            NumberAnimation on opacity { from: 0; to: 1; duration: Motion.reduced ? 0 : 500 }
            NumberAnimation on scale { from: 0.92; to: 1; duration: Motion.reduced ? 0 : 700; easing.type: Easing.OutCubic }
            Image {
                anchors.centerIn: parent
                source: "qrc:/brand/tillora.svg"
                sourceSize { width: 84; height: 84 }
            }
        }
        Item { width: 1; height: 6 }
        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            text: "Tillora"
            font { family: Type.family; pixelSize: 32; weight: Font.Bold; letterSpacing: -0.3 }
            color: "white"
        }
        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            text: "BILLING FOR RESTAURANTS"
            font { family: Type.family; pixelSize: 12; weight: Font.Medium; letterSpacing: 2.4 }
            color: "#b3ffffff"
        }
    }
    Column {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 40 }
        spacing: Space.large
        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(implicitWidth, 440)
            visible: text !== ""
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: splash.controller.problem
            color: "white"
        }
        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: splash.controller.problem !== ""
            focus: visible
            text: "Try again"
            onClicked: splash.controller.tryAgain()
        }
        ProgressBar {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 96
            height: 2
            visible: splash.controller.problem === ""
            label: "Starting"
            indeterminate: true
            color: "white"
        }
        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: splash.controller.problem === ""
            text: "A Vantrel product"
            font: Type.caption
            color: "#8affffff"
        }
    }
}
