import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Shows a guest what to scan: the amount is filled in.
Sheet {
    id: dialog
    required property PayQrForm form
    readonly property bool works: form.upiId !== ""
    title: works ? "Scan to pay" : form.loading ? "" : "UPI QR is not set up"
    confirmLabel: works ? "Done" : form.canSetUp ? "Set up UPI QR" : "OK"
    canConfirm: !form.loading
    onConfirmed: {
        if (!works && form.canSetUp)
            form.setUp()
        else
            reject()
    }
    Column {
        width: parent.width
        visible: dialog.works
        spacing: Space.small
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 22
            text: dialog.form.amount
            font: Type.figure
        }
        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 264
            height: 264
            radius: Size.radius
            color: "white"
            border.color: Colors.line
            QrPicture {
                anchors { fill: parent; margins: Space.medium }
                text: dialog.form.link
                Accessible.role: Accessible.Graphic
                Accessible.name: `UPI QR code for ${dialog.form.amount} to ${dialog.form.upiId}`
            }
        }
        Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: dialog.form.payee; font: Type.strong }
        Caption { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: dialog.form.upiId }
        Caption {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: "Any UPI app opens with this amount filled in. Check your UPI app for the payment before saving the bill."
        }
    }
    Label {
        width: parent.width
        visible: !dialog.works && !dialog.form.loading
        wrapMode: Text.Wrap
        text: dialog.form.canSetUp ? "Add your UPI ID once. Then customers scan a QR with the exact bill amount, and the money goes straight to you."
                                   : "Your UPI ID is not set up yet. Ask the owner to add it under Billing settings › Receipts › UPI payment QR."
        color: Colors.muted
    }
}
