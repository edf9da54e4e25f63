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
    onAboutToShow: field.selectAll()
    Connections {
        target: dialog.form
        function onWeighed(): void {
            if (dialog.isTyped || !dialog.form.isSettled || dialog.form.weight === "" || dialog.form.weight === field.text)
                return
            field.text = dialog.form.weight
            field.selectAll()
        }
    }
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        WinLabeled {
            width: parent.width
            label: dialog.label
            PaidField {
                id: field
                width: parent.width
                focus: true
                label: dialog.label
                text: dialog.initial
                onAccepted: dialog.confirmed()
                onTextEdited: dialog.isTyped = true
                shortestCode: 12                 // longer than any price or weight
                onScanned: {
                    remove(0, length)
                    dialog.form.refuseDish()
                }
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
