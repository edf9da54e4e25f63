import QtQuick
import Tillora.Pages
import Tillora.Windows

// A supplier: whom to call, and what a bill needs.
FormDialog {
    id: dialog
    required property string restaurantId
    required property string supplierId  // empty: a new one
    readonly property bool isNew: supplierId === ""
    form: SupplierRecordForm {
        id: supplier
        restaurantId: dialog.restaurantId
        supplierId: dialog.supplierId
        isBrief: true
    }
    maximumWidth: 480
    title: isNew ? "New supplier" : "Edit supplier"
    confirmLabel: isNew ? "Add supplier" : "Save"
    removeLabel: supplier.canRemove ? "Delete" : ""

    WinField { field: "name"; label: "Name"; placeholderText: "Fresh Farms"; autofocus: true }
    FieldPair {
        WinField { field: "phone"; label: "Phone (WhatsApp)"; optional: true }
        WinField { field: "gstin"; label: "GSTIN"; optional: true; validator: TextRule { capitals: true } }
    }
    WinField { field: "note"; label: "Note"; optional: true; placeholderText: "Delivers Mon–Sat before 9 am" }
}
