import QtQuick
import Tillora.Windows

// Asks for a price or a quantity.
Dialog {
    id: dialog
    required property NumberForm form
    required property string label
    required property string initial
    property alias prefix: field.prefix
    property alias suffix: field.suffix
    property alias decimals: field.decimals
    maximumWidth: 440
    canConfirm: form.accepts(field.text)
    onConfirmed: form.submit(field.text)
    onAboutToShow: field.selectAll()
    WinLabeled {
        width: dialog.availableWidth
        label: dialog.label
        PaidField {
            id: field
            width: parent.width
            focus: true
            label: dialog.label
            text: dialog.initial
            onAccepted: dialog.confirmed()
            shortestCode: 12                 // longer than any price or weight
            onScanned: {
                remove(0, length)
                dialog.form.refuseDish()
            }
        }
    }
}
