pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Money by UPI before the rider leaves: the guest scans or gets the link, and somebody here says that it came.
Sheet {
    id: sheet
    required property PrepaidForm form
    readonly property bool works: form.accounts.length > 0
    title: `UPI payment request · ${form.amount}`
    subtitle: `${form.about} Tap Paid when you see it in your UPI app.`
    confirmLabel: works ? `Paid ${form.amount}` : ""
    confirmIcon: Icons.check
    canConfirm: form.canConfirm
    onConfirmed: form.confirm()
    leading: Chips {
        visible: sheet.form.accounts.length > 1
        margin: Space.page
        options: sheet.form.accounts
        selected: sheet.form.account
        onChanged: account => sheet.form.account = account
    }
    pinned: Row {
        id: ways
        width: parent.width
        spacing: Space.small
        bottomPadding: sheet.works ? Space.small : 0
        Button { id: later; width: sheet.works ? implicitWidth : ways.width; text: "Later"; onClicked: sheet.reject() }
        Button {
            width: ways.width - later.width - ways.spacing
            visible: sheet.works
            enabled: sheet.form.link !== ""
            icon.name: Icons.chat
            text: "Send on WhatsApp"
            onClicked: sheet.form.send()
        }
    }
    Column {
        width: parent.width
        visible: sheet.works
        spacing: Space.small
        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 220
            height: 220
            visible: sheet.form.link !== ""
            radius: Size.radius
            color: "white"
            border.color: Colors.line
            QrPicture {
                anchors { fill: parent; margins: 10 }
                text: sheet.form.link
                Accessible.role: Accessible.Graphic
                Accessible.name: `UPI QR code for ${sheet.form.amount} to ${sheet.form.upiId}`
            }
        }
        Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: `To ${sheet.form.upiId}`; font: Type.small; color: Colors.inkSoft }
    }
    Label {
        width: parent.width
        visible: !sheet.works
        wrapMode: Text.Wrap
        text: "Add a UPI account with its UPI ID in More → Accounts, and pick it for the bill QR in Billing settings."
        color: Colors.danger
    }
}
