import QtQuick
import Tillora.Touch

// Which lines a kitchen ticket has.
Column {
    id: kot
    required property var preview            // of the controller
    readonly property var lines: preview.kot
    width: parent?.width ?? 0
    spacing: 3
    PaperLine { visible: kot.lines.includes("name"); strong: true; text: kot.preview.name.toUpperCase() }
    PaperLine { strong: true; text: "KITCHEN ORDER TICKET" }
    PaperRule {}
    PaperLine { visible: kot.lines.includes("type"); paired: true; text: "Dine-in" }
    PaperLine { visible: kot.lines.includes("token"); paired: true; text: "Token"; value: "T-0001" }
    PaperLine { visible: kot.lines.includes("table"); paired: true; text: "Table"; value: "Table" }
    PaperLine { visible: kot.lines.includes("served"); paired: true; text: "Served by"; value: "Name" }
    PaperLine { visible: kot.lines.includes("time"); paired: true; text: "Time"; value: "Order time" }
    PaperRule {}
    PaperLine { paired: true; text: "Item"; value: "Qty" }
    PaperLine { visible: kot.lines.includes("notes"); paired: true; text: "  note under the item" }
    PaperRule { visible: kot.lines.includes("onote") }
    PaperLine { visible: kot.lines.includes("onote"); paired: true; text: "Order note" }
}
