pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks how a printer is reached, what it prints and on which paper.
Sheet {
    id: dialog
    required property PrinterSetupForm form
    signal answered(var printer)
    confirmLabel: "Save"
    onConfirmed: form.save()
    Column {
        width: parent.width
        spacing: Space.page
        FormField {
            label: "Connection"
            SegmentedTabs {
                options: dialog.form.kinds
                selected: dialog.form.kind
                onChanged: value => dialog.form.kind = value
            }
        }
        FormText {
            visible: dialog.form.isTyped
            label: "IP address"
            placeholderText: "192.168.1.50"
            help: "Port 9100 unless you add :port"
            validator: TextRule { characters: "A-Za-z0-9_.:\\-" }
            hints: Qt.ImhUrlCharactersOnly | Qt.ImhNoAutoUppercase
            text: dialog.form.address
            error: dialog.form.addressError
            onErrorChanged: if (error !== "") forceActiveFocus()
            onChanged: text => dialog.form.address = text
        }
        FormField {
            visible: !dialog.form.isTyped
            label: "Printer"
            StateCard {
                visible: dialog.form.bluetoothIsOff
                iconName: Icons.bluetooth
                text: "Bluetooth is off"
                detail: "Turn it on to pick or change the Bluetooth printer."
                tone: Tint.Warning
                action: "Turn on"
                onActionWanted: dialog.form.turnOnBluetooth()
            }
            Box {
                visible: dialog.form.choices.length > 0
                ValueRow {
                    readonly property var picked: Array.from(dialog.form.choices).find(choice => choice.value === dialog.form.picked)
                    text: "Printer"
                    value: picked?.text ?? "Tap to choose"
                    prompts: picked === undefined
                    onClicked: Routes.ask("PrinterSheet", {title: "Choose printer", subtitle: dialog.form.choicesText, options: dialog.form.choices, selected: dialog.form.picked},
                                          printer => dialog.form.picked = printer)
                }
            }
            Label { width: parent.width; visible: text !== "" && !dialog.form.bluetoothIsOff; wrapMode: Text.Wrap; text: dialog.form.noChoice; color: Colors.muted }
            TextButton { x: -horizontalPadding; enabled: !dialog.form.looking; icon.name: Icons.refresh; text: "Look again"; onClicked: dialog.form.look() }
        }
        FormField {
            label: "Paper width"
            SegmentedTabs {
                options: [{value: 58, text: "58 mm (2\")"}, {value: 80, text: "80 mm (3\")"}]
                selected: dialog.form.paper
                onChanged: value => dialog.form.paper = value
            }
        }
        Box {
            SwitchRow {
                text: "Auto-cut"
                help: dialog.form.paper < 80 ? "Most 58 mm printers have no cutter. Turn on only if yours does."
                                             : "Cut the paper after each ticket. Turn off if the printer has no cutter or it is turned off: extra paper is fed so the ticket tears off whole."
                value: dialog.form.autoCut
                onChanged: value => dialog.form.autoCut = value
            }
            SwitchRow {
                visible: dialog.form.printsQr
                text: "Printer draws QR codes"
                help: "Turn off if QR codes come out blank"
                value: dialog.form.nativeQr
                onChanged: value => dialog.form.nativeQr = value
            }
        }
    }
    pinned: Label {
        width: parent?.width ?? 0
        visible: text !== "" && dialog.form.addressError === ""
        bottomPadding: Space.small
        wrapMode: Text.Wrap
        text: dialog.form.problem
        font: Type.small
        color: Colors.danger
        Accessible.role: Accessible.AlertMessage
    }
}
