pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// At the door: the customer tells their code, and a photo shows where the order was left.
Sheet {
    id: sheet
    required property HandOverForm form
    title: form.title
    subtitle: form.customer
    confirmLabel: form.busy ? "Please wait…" : "Delivered"
    canConfirm: form.ready
    onConfirmed: form.save()
    pinned: Column {
        width: parent.width
        bottomPadding: visible ? Space.small : 0
        visible: sheet.form.needsPhoto
        spacing: Space.small
        Picture { width: parent.width; height: 140; visible: url !== ""; radius: Size.radius; url: sheet.form.photo }
        Button {
            width: parent.width
            enabled: !sheet.form.busy
            icon.name: Icons.camera
            text: sheet.form.photo === "" ? "Take a photo of the handover" : "Retake photo"
            onClicked: sheet.form.takePhoto()
        }
    }
    Column {
        width: parent.width
        visible: sheet.form.asksCode
        spacing: Space.medium
        Label { width: parent.width; wrapMode: Text.Wrap; text: "Ask the customer for the 4-digit code on their order message or status page." }
        CodeBoxes { anchors.horizontalCenter: parent.horizontalCenter; width: 248; length: 4; value: sheet.form.code; refusals: sheet.form.refusals }
        Label {
            width: parent.width
            visible: text !== ""
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: sheet.form.refusal
            font: Type.smallStrong
            color: Colors.danger
        }
        NumberPad {
            anchors.horizontalCenter: parent.horizontalCenter
            focus: true
            onDigit: text => { if (sheet.form.code.length < 4) sheet.form.code += text }
            onRemove: sheet.form.code = sheet.form.code.slice(0, -1)
            onClear: sheet.form.code = ""
            onSubmitted: if (sheet.canConfirm) sheet.confirmed()
        }
    }
}
