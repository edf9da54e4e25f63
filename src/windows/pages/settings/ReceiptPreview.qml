import QtQuick
import Tillora.Kit
import Tillora.Windows

// The slip as it would print with what has been edited.
Column {
    id: pane
    required property BillingSettingsController controller
    WinSettingsSection { text: "Receipt preview" }
    CardSurface {
        width: parent.width
        height: parts.height + 2 * Space.large
        Column {
            id: parts
            y: Space.large
            width: parent.width
            spacing: Space.large
            SlipChoice {
                anchors.horizontalCenter: parent.horizontalCenter
                controller: pane.controller
            }
            Rectangle {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 300
                height: slip.height
                radius: 3
                color: "white"
                Shadow { radius: 3; blur: 12 }
                SlipView {
                    id: slip
                    width: parent.width
                    height: implicitHeight
                    Behavior on height { NumberAnimation { duration: Motion.move } }
                    slip: pane.controller.slip
                    Accessible.role: Accessible.Graphic
                    Accessible.name: pane.controller.showsKot ? "KOT as it prints" : "Bill as it prints"
                    Accessible.description: text
                }
            }
            Button {
                anchors.horizontalCenter: parent.horizontalCenter
                enabled: !pane.controller.printing
                icon.name: Icons.printer
                text: pane.controller.printing ? "Printing…" : "Test print"
                onClicked: pane.controller.testPrint()
            }
            Caption {
                width: parent.width - 2 * Space.large
                anchors.horizontalCenter: parent.horizontalCenter
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                text: "Receipts tab: choose restaurant, tax, order and customer lines, the UPI payment QR, and KOT font size."
            }
        }
    }
}
