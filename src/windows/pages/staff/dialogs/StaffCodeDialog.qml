pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// A new code, large enough to be read aloud.
Dialog {
    id: dialog
    required property StaffCodeForm form
    title: `Code for ${form.name}`
    maximumWidth: 520
    confirmLabel: "Done"
    cancelLabel: ""
    onConfirmed: accept()
    Column {
        width: dialog.availableWidth
        spacing: Space.large
        Label { width: parent.width; text: `${dialog.form.role} · works once · expires at ${dialog.form.until}`; color: WinPalette.textSecondary }
        Row {
            id: boxes
            readonly property int each: Math.min(64, (dialog.availableWidth - 6 * Space.small) / dialog.form.code.length)
            spacing: Space.small
            Accessible.role: Accessible.StaticText
            Accessible.name: "Code " + dialog.form.code.split("").join(" ")
            Repeater {
                model: dialog.form.code.split("")
                Item {
                    id: place
                    required property string modelData
                    required property int index
                    width: boxes.each + (index === 2 ? Space.small : 0)
                    height: 64
                    Rectangle {
                        width: boxes.each
                        height: 64
                        radius: 6
                        color: WinPalette.subtle
                        border.color: WinPalette.stroke
                        Label { anchors.centerIn: parent; text: place.modelData; font: Type.figure; Accessible.ignored: true }
                    }
                }
            }
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: (dialog.form.isKitchen
                ? `On the kitchen screen, open the Tillora app or ${dialog.form.webApp} in a browser, tap “Enter join code” (web: “I’m staff”) and type this code.`
                : `Ask ${dialog.form.firstName} to open Tillora, tap “Enter join code” and type this code.`)
                + " It stays under Waiting to join until Tillora is closed on this PC."
        }
        Row {
            spacing: Space.small
            Button { icon.name: Icons.qr; text: "Show QR code"; onClicked: dialog.form.showQr() }
            Button { icon.name: Icons.copy; text: "Copy code"; onClicked: dialog.form.copy() }
        }
    }
}
