pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Asks for a discount or a charge: one click on what the restaurant keeps ready, or a number and Enter.
Dialog {
    id: dialog
    required property AdjustForm form
    property bool percent: true
    property string error
    maximumWidth: 480
    title: form.charge ? "Add charge" : "Add discount"
    confirmLabel: title
    onConfirmed: error = form.add(label.text, percent, value.text)

    function choose(isPercent: bool): void {
        percent = isPercent
        error = ""
        value.forceActiveFocus()
    }

    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        FormScanner { onScanned: dialog.form.refuseDish() }
        ButtonFlow {
            visible: dialog.form.charge || dialog.form.presets.length > 0
            Repeater {
                model: dialog.form.charge ? [5, 10] : []
                ReadyButton {
                    required property int modelData
                    text: `Service ${modelData}%`
                    onClicked: dialog.form.takeService(modelData)
                }
            }
            ReadyButton {
                visible: dialog.form.charge
                text: "Tip"
                onClicked: {
                    label.text = text
                    dialog.choose(false)
                }
            }
            Repeater {
                model: dialog.form.presets
                ReadyButton {
                    required property string modelData
                    required property int index
                    text: modelData
                    onClicked: dialog.form.take(index)
                }
            }
        }
        WinLabeled {
            label: dialog.form.charge ? "Name (e.g. Packing)" : "Reason (e.g. Regular customer)"
            TextField {
                id: label
                width: parent.width
                label: (parent.parent as WinLabeled).label
                maximumLength: 40
            }
        }
        RowLayout {
            width: parent.width
            spacing: Space.medium
            WinSegmented {
                Layout.alignment: Qt.AlignBottom
                Layout.preferredHeight: Space.control
                bar: false
                segments: [{value: true, text: "Percent %"}, {value: false, text: `Amount ${dialog.form.symbol}`}]
                selected: dialog.percent
                onChanged: value => dialog.choose(value)
            }
            WinLabeled {
                Layout.fillWidth: true
                label: dialog.percent ? "Percent" : "Amount"
                AmountField {
                    id: value
                    width: parent.width
                    focus: true
                    label: dialog.percent ? "Percent" : "Amount"
                    prefix: dialog.percent ? "" : dialog.form.symbol
                    suffix: dialog.percent ? "%" : ""
                    invalid: dialog.error !== ""
                    onAccepted: dialog.confirmed()
                }
            }
        }
        Caption {
            width: parent.width
            visible: text !== ""
            text: dialog.error
            color: WinPalette.dangerInk
        }
    }
}
