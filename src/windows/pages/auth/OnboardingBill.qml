import QtQuick
import Tillora.Windows

// A small bill with the restaurant's own name at its top.
Paper {
    id: bill
    required property OnboardingController controller
    readonly property string name: controller.restaurantName.trim()
    readonly property bool inIndia: controller.inIndia
    readonly property string symbol: inIndia ? "₹" : ""
    Accessible.role: Accessible.Grouping
    Accessible.name: "Bill preview"

    PaperText {
        large: true
        faint: bill.name === ""
        wrapMode: Text.Wrap
        maximumLineCount: 2
        text: bill.name.toUpperCase() || "YOUR RESTAURANT"
    }
    PaperText { visible: text !== ""; text: bill.controller.place }
    PaperText { visible: bill.inIndia; text: "GSTIN: [YOUR GSTIN]" }
    PaperRule {}
    PaperText { bold: true; text: "Tax invoice · Bill #0001" }
    PaperRule {}
    PaperPair { label: "Masala Dosa x2"; value: `${bill.symbol}240` }
    PaperPair { label: "Filter Coffee x2"; value: `${bill.symbol}100` }
    PaperRule {}
    PaperPair { visible: bill.inIndia; label: "CGST 2.5%"; value: "₹8.50" }
    PaperPair { visible: bill.inIndia; label: "SGST 2.5%"; value: "₹8.50" }
    Item { width: 1; height: 6 }
    PaperPair { large: true; label: "TOTAL"; value: bill.inIndia ? "₹357" : `${bill.controller.currency} 340` }
}
