import QtQuick
import Tillora.Kit
import Tillora.Windows

// What stands on the bill or the KOT.
Column {
    id: tab
    required property BillingSettingsController controller
    readonly property var draft: controller.draft
    readonly property var lines: controller.lines
    readonly property bool isBill: !controller.showsKot
    readonly property Item upiId: upi.idField
    topPadding: Space.large
    SlipChoice { controller: tab.controller }

    Column {
        width: parent.width
        visible: tab.isBill
        WinSettingsSection { text: "Restaurant" }
        WinSettingsGroup {
            LineSwitches {
                controller: tab.controller
                lines: [{line: "logo", title: "Restaurant logo"}, {line: "name", title: "Restaurant name"}, {line: "addr", title: "Address"},
                        {line: "phone", title: "Phone number"}, {line: "email", title: "Email"}, {line: "web", title: "Website"}]
            }
            SizeTile {
                visible: tab.lines.includes("logo")
                title: "Logo size"
                subtitle: "How big the logo prints at the top of the bill."
                size: tab.draft.logoSize
                onChanged: size => tab.controller.set("logoSize", size)
            }
        }
        WinSettingsSection { text: "Tax and licences" }
        WinSettingsGroup {
            LineSwitches {
                controller: tab.controller
                lines: [{line: "gstin", title: "GSTIN"}, {line: "fssai", title: "FSSAI licence number"}, {line: "taxid", title: "Tax ID"}]
            }
        }
        WinNote { text: "Only numbers filled in Restaurant settings print." }
        WinSettingsSection { text: "Order" }
        WinSettingsGroup {
            LineSwitches {
                controller: tab.controller
                lines: [{line: "token", title: "Token number"}, {line: "table", title: "Table number"},
                        {line: "served", title: "Served by", hint: "The captain or waiter"}, {line: "billed", title: "Billed by", hint: "Who made the bill"}]
            }
        }
        WinSettingsSection { text: "Customer" }
        WinSettingsGroup {
            LineSwitches {
                controller: tab.controller
                lines: [{line: "cname", title: "Customer name"}, {line: "cphone", title: "Customer phone number"}, {line: "caddr", title: "Customer address"}]
            }
        }
        WinNote { text: "Prints only when the bill has these details." }
        UpiQrSettings { id: upi; form: tab.controller.upi }
    }

    Column {
        width: parent.width
        visible: !tab.isBill
        WinSettingsSection { text: "Kitchen ticket" }
        WinSettingsGroup {
            LineSwitches {
                controller: tab.controller
                lines: [{line: "name", title: "Restaurant name"}, {line: "type", title: "Order type", hint: "Dine-in, takeaway or delivery"},
                        {line: "token", title: "Token number"}, {line: "table", title: "Table number"}, {line: "served", title: "Served by"},
                        {line: "time", title: "Order time"}]
            }
        }
        WinNote { text: "What the kitchen sees. Prices never print on a KOT." }
        WinSettingsSection { text: "Notes" }
        WinSettingsGroup {
            LineSwitches {
                controller: tab.controller
                lines: [{line: "notes", title: "Item notes", hint: "Under each item, e.g. less spicy, no onion"},
                        {line: "onote", title: "Order note", hint: "One note for the whole order, e.g. pack separately"}]
            }
        }
        WinSettingsSection { text: "Font size" }
        WinSettingsGroup {
            SizeTile {
                title: "Font size"
                subtitle: "Bigger text is easier to read across a busy kitchen."
                size: tab.draft.kotFont
                onChanged: size => tab.controller.set("kotFont", size)
            }
        }
    }
}
