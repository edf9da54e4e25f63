import QtQuick
import Tillora.Kit
import Tillora.Windows

// The join link for a phone's camera.
Dialog {
    id: dialog
    required property StaffCodeForm form
    title: "Scan to join"
    maximumWidth: 420
    confirmLabel: "Back"
    cancelLabel: ""
    onConfirmed: accept()
    Column {
        width: dialog.availableWidth
        spacing: Space.large
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: `On ${dialog.form.firstName}’s phone: Tillora → “Enter join code” → Scan QR code.`
        }
        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 244
            height: 244
            radius: 8
            color: "white"
            border.color: WinPalette.stroke
            QrPicture {
                anchors.centerIn: parent
                width: 220
                height: 220
                text: dialog.form.link
                Accessible.role: Accessible.Graphic
                Accessible.name: "QR code for join code " + dialog.form.code.split("").join(" ")
            }
        }
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: dialog.form.shown
            font: Qt.font({family: Type.family, pixelSize: 20, weight: Font.DemiBold, letterSpacing: 4})
        }
        Caption {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: `Or type this code · works once · expires at ${dialog.form.until}`
        }
    }
}
