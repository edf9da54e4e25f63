import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What is printed and placed on a table: white in the dark, too, as it goes out as a picture.
Sheet {
    id: sheet
    required property QrCardForm form
    readonly property bool isThere: form.message === ""
    title: form.table !== "" ? `Table ${form.table}` : isThere ? "QR code" : ""
    confirmLabel: isThere ? "Share" : form.action
    confirmIcon: isThere ? Icons.share : ""
    least: 420                               // a code that is still being made has its place already
    onConfirmed: isThere ? form.share() : form.act()
    actions: TextButton { visible: sheet.isThere && sheet.form.table !== ""; icon.name: Icons.refresh; text: "New code"; onClicked: sheet.form.newCode() }
    Connections {
        target: sheet.form
        function onSetUpWanted(): void { Navigation.push("QrSitePage", {restaurantId: sheet.form.restaurantId}) }
    }
    Column {
        width: parent.width
        visible: !sheet.isThere
        topPadding: 120
        spacing: Space.medium
        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            name: sheet.form.busy ? Icons.ring : Icons.qr
            size: 28
            color: sheet.form.busy ? Colors.brand : Colors.muted
            RotationAnimation on rotation { running: sheet.form.busy && !Motion.reduced; loops: Animation.Infinite; from: 0; to: 360; duration: 1100 }
        }
        Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: sheet.form.message; font: Type.section }
        Caption { width: parent.width; visible: text !== ""; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: sheet.form.detail; font: Type.smallText }
    }
    Column {
        width: parent.width
        visible: sheet.isThere
        spacing: Space.tiny
        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(parent.width, 288)
            height: all.height + 40
            radius: 10
            color: "white"
            border.color: Colors.line
            Column {
                id: all
                x: 16
                y: 20
                width: parent.width - 2 * x
                Label { width: parent.width; visible: text !== ""; bottomPadding: 12; horizontalAlignment: Text.AlignHCenter; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 14; text: sheet.form.table; font: Type.figure; color: "black" }
                QrPicture { anchors.horizontalCenter: parent.horizontalCenter; width: 200; height: 200; text: sheet.form.address; Accessible.role: Accessible.Graphic; Accessible.name: "QR code" }
                Label { width: parent.width; topPadding: 14; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: sheet.form.caption; font: Type.strong; color: "black" }
                Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: sheet.form.restaurant; font: Type.smallText; color: "#757575" }
            }
        }
        Button {
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(implicitWidth, parent.width)
            quiet: true
            font: Type.small
            icon.name: Icons.copy
            text: sheet.form.address.replace("https://", "")
            Accessible.name: "Copy link"
            onClicked: sheet.form.copyLink()
        }
    }
}
