pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Who is billing on this till, by their PIN, and with how much cash they begin.
Sheet {
    id: dialog
    required property StartShiftForm form
    title: "Start shift"
    subtitle: "Who is billing on this till?"
    canConfirm: !form.busy && form.billers.length > 0
    confirmLabel: form.busy ? "Starting…" : "Start shift"
    onConfirmed: form.begin(pin.text)
    Column {
        width: parent.width
        spacing: Space.large
        Caption {
            width: parent.width
            visible: dialog.form.billers.length === 0
            wrapMode: Text.Wrap
            text: "No billers yet. The owner adds them in More → Day and shifts."
        }
        Column {
            width: parent.width
            visible: dialog.form.billers.length > 0
            spacing: Space.small
            Repeater {
                model: dialog.form.billers
                OptionCard {
                    required property var modelData
                    exclusive: true
                    chosen: modelData.value === dialog.form.biller
                    iconName: chosen ? Icons.success : Icons.customer
                    text: modelData.text
                    detail: modelData.detail
                    onClicked: dialog.form.choose(modelData.value)
                }
            }
        }
        FormField {
            label: "PIN"
            error: dialog.form.error
            PinField {
                id: pin
                width: parent.width
                focus: true
                invalid: dialog.form.error !== ""
                onTextEdited: dialog.form.typing()
                onAccepted: if (dialog.canConfirm) dialog.confirmed()
            }
        }
        FormText {
            label: "Cash in the drawer now"
            help: "What you take over at the start of your shift."
            prefix: dialog.form.symbol
            hints: Qt.ImhFormattedNumbersOnly
            text: dialog.form.cash
            onChanged: text => dialog.form.cash = text
        }
    }
    Connections {
        target: dialog.form
        function onRefused(): void {
            pin.clear()
            Qt.callLater(pin.forceActiveFocus)       // Enter has led to the next field
        }
    }
}
