import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// A code for a phone that is signed in already, and what to do with it.
WinCard {
    id: card
    required property string code        // none: it is on its way
    required property string error       // why there is none
    required property bool stopped       // until the person wants another
    required property bool busy          // somebody is being signed in
    signal codeWanted()
    padding: Space.large
    RowLayout {
        width: parent.width
        spacing: Space.page
        Rectangle {
            implicitWidth: 148
            implicitHeight: 148
            radius: 6
            color: "white"
            border.color: WinPalette.stroke
            QrPicture {
                anchors.centerIn: parent
                width: 128
                height: 128
                visible: text !== "" && !card.busy
                text: card.code
                Accessible.role: Accessible.Graphic
                Accessible.name: "QR code to sign in with your phone"
            }
            Column {
                anchors.centerIn: parent
                visible: card.busy || card.code === "" && !again.visible
                spacing: Space.small
                ProgressRing {
                    anchors.horizontalCenter: parent.horizontalCenter
                    color: "#067a3a"
                }
                Caption {
                    visible: card.busy
                    text: "Signing in…"
                    color: "#1a1a1a"
                }
            }
            Button {
                id: again
                anchors.centerIn: parent
                visible: !card.busy && (card.stopped || card.error !== "")
                icon.name: Icons.retry
                text: card.stopped ? "Show code" : "Try again"
                onClicked: card.codeWanted()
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
                text: card.error
                color: WinPalette.dangerInk
            }
        }
    }
}
