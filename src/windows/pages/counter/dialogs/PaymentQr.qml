import QtQuick
import Tillora.Kit
import Tillora.Windows

// A code with the amount in it, for any UPI app.
Column {
    id: qr
    required property string amount
    required property string upiId
    required property string link
    spacing: Space.medium
    Label {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        text: `Scan to pay ${qr.amount}`
        font: Type.strong
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 272                       // a name in an Indian script makes a code of very small squares
        height: width
        radius: 8
        color: "white"
        border.color: WinPalette.stroke
        QrPicture {
            anchors { fill: parent; margins: Space.medium }
            text: qr.link
            Accessible.role: Accessible.Graphic
            Accessible.name: `UPI QR code for ${qr.amount} to ${qr.upiId}`
        }
    }
    Column {
        width: parent.width
        spacing: Space.tiny
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WrapAnywhere
            text: qr.upiId
            color: WinPalette.textSecondary
        }
        Caption {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: "Check your UPI app for the payment before saving."
        }
    }
}
