import QtQuick
import Tillora.Kit
import Tillora.Touch

// A new PIN, typed twice.
KeysDialog {
    id: dialog
    required property NewPinForm form
    title: form.title
    hint: form.hint
    canCancel: !form.busy
    Column {
        width: parent.width
        PinDots {
            id: dots
            anchors.horizontalCenter: parent.horizontalCenter
            typed: dialog.form.typed
            count: dialog.form.dots
            wrong: dialog.form.message !== ""
        }
        Item {
            width: parent.width
            height: 2 * Type.lineHeight(Type.body.pixelSize)
            Label {
                anchors.fill: parent
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                text: dialog.form.busy ? "Saving…" : dialog.form.message
                color: dialog.form.busy ? Colors.muted : Colors.danger
                Accessible.role: Accessible.AlertMessage
            }
        }
        NumberPad {
            width: parent.width
            keyHeight: dialog.low ? 44 : 50
            focus: true
            onDigit: text => dialog.form.type(text)
            onRemove: dialog.form.backspace()
            onClear: dialog.form.clear()
            onSubmitted: dialog.form.next()
        }
        Item { width: 1; height: Space.medium }
        Button {                             // stays, so that the keys keep their place
            width: parent.width
            chosen: true
            enabled: !dialog.form.confirming && dialog.form.typed >= 4
            text: dialog.form.confirming ? "Save PIN" : "Next"
            onClicked: dialog.form.next()
        }
    }
    Connections {
        target: dialog.form
        function onMissed(): void { dots.shake() }
    }
}
