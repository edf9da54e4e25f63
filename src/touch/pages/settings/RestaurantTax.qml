import QtQuick
import Tillora.Pages
import Tillora.Touch

// The numbers under which the restaurant pays taxes and sells food.
SettingsCard {
    help: "All optional. Numbers you add here print on every bill."
    FormText {
        field: "gstin"
        label: "GSTIN"
        optional: true
        placeholderText: "22AAAAA0000A1Z5"
        validator: TextRule { characters: "0-9A-Z"; capitals: true; most: 15 }
        hints: Qt.ImhUppercaseOnly | Qt.ImhNoPredictiveText
    }
    FormText {
        field: "fssai"
        label: "FSSAI licence number"
        optional: true
        placeholderText: "14-digit number"
        validator: TextRule { characters: "0-9"; most: 14 }
        hints: Qt.ImhDigitsOnly
    }
    FormText {
        field: "vatNo"
        label: "VAT number"
        optional: true
        placeholderText: "If your state charges VAT on liquor"
        hints: Qt.ImhPreferUppercase | Qt.ImhNoPredictiveText
    }
    FormText {
        field: "taxId"
        label: "Tax ID"
        optional: true
        placeholderText: "PAN or other tax ID"
        hints: Qt.ImhPreferUppercase | Qt.ImhNoPredictiveText
    }
}
