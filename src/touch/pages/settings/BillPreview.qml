import QtQuick
import Tillora.Kit
import Tillora.Touch

// Which lines a bill has.
Column {
    id: bill
    required property string restaurantId
    required property var preview            // of the controller
    readonly property var lines: preview.bill
    width: parent?.width ?? 0
    spacing: 3

    function on(names: var): string { return Object.keys(names).filter(line => lines.includes(line)).map(line => names[line]).join(" · ") }

    RestaurantAvatar {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: bill.lines.includes("logo")
        size: [24, 32, 48][bill.preview.logoSize]
        restaurantId: bill.restaurantId
        logoKey: bill.preview.logoKey
        initials: bill.preview.initials
    }
    Item { width: 1; height: 7; visible: bill.lines.includes("logo") }
    PaperLine { visible: bill.lines.includes("name"); strong: true; text: bill.preview.name.toUpperCase() }
    PaperLine { visible: bill.lines.includes("addr"); text: "Address" }
    PaperLine { visible: text !== ""; text: bill.on({phone: "Phone", email: "Email", web: "Website"}) }
    PaperLine { visible: text !== ""; text: bill.on({gstin: "GSTIN", fssai: "FSSAI", taxid: "Tax ID"}) }
    PaperRule {}
    PaperLine { visible: bill.lines.includes("token"); paired: true; text: "Token"; value: "T-0001" }
    PaperLine { visible: bill.lines.includes("table"); paired: true; text: "Table"; value: "Table" }
    PaperLine { visible: bill.lines.includes("served"); paired: true; text: "Served by"; value: "Name" }
    PaperLine { visible: bill.lines.includes("billed"); paired: true; text: "Billed by"; value: "Name" }
    PaperLine {
        visible: value !== ""
        paired: true
        text: "Customer"
        value: bill.on({cname: "Name", cphone: "Phone", caddr: "Address"}).replace(/ · /g, ", ")
    }
    PaperRule {}
    PaperLine { paired: true; text: "Item × qty"; value: "Amount" }
    PaperRule {}
    PaperLine { paired: true; strong: true; text: "Total"; value: "—" }
    Column {
        width: parent.width
        visible: bill.preview.payLink !== ""
        topPadding: 10
        spacing: 6
        PaperLine { text: "Scan to pay the total with UPI" }
        QrPicture { anchors.horizontalCenter: parent.horizontalCenter; width: 96; height: 96; text: bill.preview.payLink }
        PaperLine { text: bill.preview.payInto }
    }
}
