import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Signs this computer in from a phone: it shows a code to scan.
WinCard {
    id: panel
    required property bool inFront       // its page is
    property QrSignInController controller: QrSignInController { active: panel.inFront }
    padding: Space.large
    RowLayout {
        width: parent.width
        spacing: Space.page
        Rectangle {
            id: box
            implicitWidth: 148
            implicitHeight: 148
            radius: 6
            color: "white"
            border.color: WinPalette.stroke
            QrPicture {
                anchors.centerIn: parent
                width: 128
                height: 128
                visible: text !== "" && !panel.controller.busy
                text: panel.controller.code
                Accessible.role: Accessible.Graphic
                Accessible.name: "QR code to sign in with your phone"
            }
            Column {
                anchors.centerIn: parent
                visible: panel.controller.busy || panel.controller.code === "" && !again.visible
                spacing: Space.small
                ProgressRing {
                    anchors.horizontalCenter: parent.horizontalCenter
                    color: "#067a3a"
                }
                Caption {
                    visible: panel.controller.busy
                    text: "Signing in…"
                    color: "#1a1a1a"
                }
            }
            Button {
                id: again
                anchors.centerIn: parent
                visible: !panel.controller.busy && (panel.controller.stopped || panel.controller.error !== "")
                icon.name: Icons.retry
                text: panel.controller.stopped ? "Show code" : "Try again"
                onClicked: panel.controller.showCode()
            }
        }
        Column {
            Layout.fillWidth: true
            spacing: Space.tiny
            Label {
                width: parent.width
                text: "Scan to sign in"
                font: Type.strong
            }
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                text: "Already on Tillora on your phone? Nothing to type."
                color: WinPalette.textSecondary
            }
            Repeater {
                model: ["Open Tillora on your phone", "Go to More, then Use on PC", "Point the phone at this code"]
                Caption {
                    required property string modelData
                    required property int index
                    width: parent.width
                    wrapMode: Text.Wrap
                    text: `${index + 1}. ${modelData}`
                }
            }
            Caption {
                width: parent.width
                visible: text !== ""
                wrapMode: Text.Wrap
                text: panel.controller.error
                color: WinPalette.dangerInk
            }
        }
    }
}
