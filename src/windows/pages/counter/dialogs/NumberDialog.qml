import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Asks for a price or a quantity, which a scale may tell.
Dialog {
    id: dialog
    required property NumberForm form
    required property string label
    required property string initial
    property alias prefix: field.prefix
    property alias suffix: field.suffix
    property alias decimals: field.decimals
    property bool isTyped: initial !== ""        // then the scale changes it no more
    maximumWidth: 440
    canConfirm: form.accepts(field.text)
    onConfirmed: form.submit(field.text)
    onAboutToShow: {
        field.selectAll()
        takeWeight()                             // most have weighed before they ask for the dish
    }
    function takeWeight(): void {
        if (isTyped || !form.isSettled || form.weight === "" || form.weight === field.text)
            return
        field.text = form.weight
        field.selectAll()
    }
    Connections {
        target: dialog.form
        function onWeighed(): void { dialog.takeWeight() }
    }
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        FormScanner { onScanned: dialog.form.refuseDish() }
        WinLabeled {
            width: parent.width
            label: dialog.label
            AmountField {
                id: field
                width: parent.width
                focus: true
                label: dialog.label
                text: dialog.initial
                onAccepted: dialog.confirmed()
                onTextEdited: dialog.isTyped = true
            }
        }
        RowLayout {
            width: parent.width
            visible: dialog.form.scaleText !== ""
            Label {
                Layout.fillWidth: true
                text: dialog.form.scaleText
            }
            Button {
                enabled: dialog.form.weight !== ""
                text: "Use weight"
                onClicked: {
                    field.text = dialog.form.weight
                    dialog.confirmed()
                }
            }
        }
    }
}
