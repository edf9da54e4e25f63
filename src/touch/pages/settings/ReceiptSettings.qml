import QtQuick
import Tillora.Pages
import Tillora.Touch

// What stands on bills and on KOTs, and how large.
Column {
    id: part
    required property BillingSettingsController controller
    readonly property alias upi: upi
    readonly property var lines: controller.lines
    readonly property var sizes: [{value: 0, text: "Small"}, {value: 1, text: "Medium"}, {value: 2, text: "Large"}]
    width: parent?.width ?? 0
    spacing: 10

    SettingsCard {
        SegmentedTabs {
            plain: true
            options: [{value: false, text: "Bill Receipt"}, {value: true, text: "KOT Receipt"}]
            selected: part.controller.showsKot
            onChanged: value => part.controller.showsKot = value
        }
    }
    Column {
        width: parent.width
        visible: !part.controller.showsKot
        spacing: 10
        SettingsCard {
            title: "Restaurant"
            LineSwitches {
                controller: part.controller
                switches: [{line: "logo", text: "Restaurant logo"}, {line: "name", text: "Restaurant name"}, {line: "addr", text: "Address"},
                           {line: "phone", text: "Phone number"}, {line: "email", text: "Email"}, {line: "web", text: "Website"}]
            }
        }
        SettingsCard {
            visible: part.lines.includes("logo")
            title: "Logo size"
            help: "How big the logo prints at the top of the bill."
            SegmentedTabs { field: "logoSize"; options: part.sizes }
        }
        SettingsCard {
            title: "Tax and licences"
            help: "Only numbers filled in Restaurant settings print."
            LineSwitches {
                controller: part.controller
                switches: [{line: "gstin", text: "GSTIN"}, {line: "fssai", text: "FSSAI licence number"}, {line: "taxid", text: "Tax ID"}]
            }
        }
        SettingsCard {
            title: "Order"
            LineSwitches {
                controller: part.controller
                switches: [{line: "token", text: "Token number"}, {line: "table", text: "Table number"},
                           {line: "served", text: "Served by", help: "The captain or waiter"}, {line: "billed", text: "Billed by", help: "Who made the bill"}]
            }
        }
        SettingsCard {
            title: "Customer"
            help: "Prints only when the bill has these details."
            LineSwitches {
                controller: part.controller
                switches: [{line: "cname", text: "Customer name"}, {line: "cphone", text: "Customer phone number"}, {line: "caddr", text: "Customer address"}]
            }
        }
        SettingsCard {
            title: "Font size"
            help: "Medium prints item lines taller; Large makes the totals taller too. Small uses the least paper."
            SegmentedTabs { field: "billFont"; options: part.sizes }
        }
        UpiSettings { id: upi; upi: part.controller.upi }
    }
    Column {
        width: parent.width
        visible: part.controller.showsKot
        spacing: 10
        SettingsCard {
            title: "Kitchen ticket"
            help: "What the kitchen sees. Prices never print on a KOT."
            LineSwitches {
                controller: part.controller
                switches: [{line: "name", text: "Restaurant name"}, {line: "type", text: "Order type", help: "Dine-in, takeaway or delivery"},
                           {line: "token", text: "Token number"}, {line: "table", text: "Table number"}, {line: "served", text: "Served by"}, {line: "time", text: "Order time"}]
            }
        }
        SettingsCard {
            title: "Notes"
            LineSwitches {
                controller: part.controller
                switches: [{line: "notes", text: "Item notes", help: "Under each item, e.g. less spicy, no onion"},
                           {line: "onote", text: "Order note", help: "One note for the whole order, e.g. pack separately"}]
            }
        }
        SettingsCard {
            title: "Font size"
            help: "Bigger text is easier to read across a busy kitchen."
            SegmentedTabs { field: "kotFont"; options: part.sizes }
        }
    }
}
