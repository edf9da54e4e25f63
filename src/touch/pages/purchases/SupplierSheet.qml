import QtQuick
import Tillora.Pages
import Tillora.Touch

// A supplier: how to reach them, when they want their money, and what a bill needs.
FormSheet {
    id: sheet
    required property string restaurantId
    required property string supplierId      // empty: a new one
    readonly property bool isNew: supplierId === ""
    form: SupplierRecordForm {
        id: supplier
        restaurantId: sheet.restaurantId
        supplierId: sheet.supplierId
    }
    title: isNew ? "New supplier" : "Edit supplier"
    saveLabel: isNew ? "Add supplier" : "Save"
    removeLabel: supplier.canRemove ? "Delete" : ""
    full: true
    Column {
        width: parent.width
        spacing: 14
        FormText { field: "name"; label: "Name"; placeholderText: "Fresh Farms"; autofocus: sheet.isNew }
        FormText { field: "phone"; label: "Phone (WhatsApp)"; optional: true; hints: Qt.ImhDialableCharactersOnly }
        FormText { field: "contactPerson"; label: "Contact person"; optional: true }
        FormText {
            field: "termsDays"
            label: "Payment terms"
            optional: true
            placeholderText: "0"
            suffix: "days"
            help: "A bill is due this many days after delivery. 0 = on delivery."
            hints: Qt.ImhDigitsOnly
            validator: TextRule { characters: "0-9"; most: 4 }
        }
        FormText { field: "gstin"; label: "GSTIN"; optional: true; validator: TextRule { capitals: true } }
        FormText {
            visible: supplier.holdsTds
            field: "tdsRate"
            label: "TDS on payments"
            optional: true
            placeholderText: "0"
            suffix: "%"
            help: "Held back from each payment and deposited by you: usually 1 % (individual) or 2 % (company) for contracts (194C), 0.1 % for goods over ₹50 lakh a year (194Q)."
            hints: Qt.ImhFormattedNumbersOnly
            validator: RegularExpressionValidator { regularExpression: /^\d*([.,]\d{0,2})?$/ }
        }
        FormText { visible: supplier.holdsTds; field: "pan"; label: "PAN"; optional: true; validator: TextRule { capitals: true } }
        FormText { field: "upi"; label: "UPI ID"; optional: true; placeholderText: supplier.sampleUpi; hints: Qt.ImhEmailCharactersOnly }
        FormText { field: "email"; label: "Email"; optional: true; hints: Qt.ImhEmailCharactersOnly }
        FormText { field: "address"; label: "Address"; optional: true; lines: 2 }
        FormText { field: "note"; label: "Note"; optional: true; placeholderText: "Delivers Mon–Sat before 9 am" }
        AmountText {
            visible: supplier.hasOpening
            field: "opening"
            label: "Already owed to them"
            optional: true
            prefix: supplier.symbol
            help: "What you owe them from before, as an opening balance."
        }
        Box {
            visible: supplier.canArchive
            SwitchRow { field: "archived"; text: "Archived"; help: "Hidden from lists and pickers" }
        }
    }
}
