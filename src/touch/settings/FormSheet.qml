import QtQuick
import Tillora.Touch

// A small form from the foot of the window, with its controller as `form`: its controls name their `field`, the rest comes with it.
//     Routes.ask("SupplierSheet", {restaurantId, supplierId}, supplierId => …)
Sheet {
    id: sheet
    property var form: null                  // RecordForm
    property string saveLabel: "Save"
    property string busyLabel: "Saving…"
    signal answered(var result)              // what was stored
    record: form
    unsaved: form?.unsaved ?? false
    canConfirm: !(form?.saving ?? false)
    confirmLabel: canConfirm ? saveLabel : busyLabel
    onConfirmed: form.save()
    onRemoveWanted: form.remove()
    Connections {
        target: sheet.form
        function onFinished(result: var): void {
            sheet.answered(result)
            sheet.accept()
        }
    }
}
