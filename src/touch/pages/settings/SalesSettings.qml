import QtQuick
import Tillora.Pages
import Tillora.Touch

// How bills are numbered, rounded and saved, what is given on top of them, and what the kitchen gets.
Column {
    id: part
    required property BillingSettingsController controller
    readonly property var draft: controller.draft
    width: parent?.width ?? 0
    spacing: 10
    SettingsCard {
        title: "Invoice number"
        help: "Bills read INV-001, INV-002… on your first billing device. Other tills add their own letter (INV-B/001) so two never give the same number, even offline. At most 16 characters."
        FormText {
            field: "prefix"
            label: "Prefix"
            optional: true
            placeholderText: "None"
            validator: TextRule { capitals: true; most: 8 }
            hints: Qt.ImhUppercaseOnly | Qt.ImhNoPredictiveText
        }
        Box { FixedRow { text: "First bill"; value: part.controller.firstBill } }
    }
    SettingsCard {
        title: "Reset invoice numbers"
        help: "When numbers start again from 1. Every day and every month follow the business day below."
        OptionBox { field: "reset"; options: part.controller.resets; hints: part.controller.resetHints }
        Box {
            visible: part.controller.resetsYearly
            PickRow { field: "fyStartMonth"; text: "Financial year starts"; detail: part.controller.financialYear; options: part.controller.months }
        }
        FormText {
            visible: part.controller.resetsByCount
            field: "resetAfter"
            label: "Start again after bill"
            placeholderText: "9999"
            help: "The bill after this one is 1 again."
            error: part.controller.resetAfterIsRight ? "" : "Enter a number from 9 to 99999999"
            validator: TextRule { characters: "0-9"; most: 8 }
            hints: Qt.ImhDigitsOnly
        }
        Caption {
            width: parent.width
            visible: part.controller.numbersRepeat
            wrapMode: Text.Wrap
            text: "Numbers repeat within a financial year. For GST invoices, a number must not repeat in the same financial year."
        }
    }
    SettingsCard {
        title: "Business day"
        help: "Sales after midnight count for the previous day until this time."
        Box { TimeRow { field: "dayStarts"; text: "Business day starts" } }
    }
    SettingsCard {
        title: "Billing"
        Box {
            SwitchRow { field: "calculateChange"; text: "Calculate change"; help: "Show the change to return when a customer pays cash" }
            SwitchRow { field: "itemSummary"; text: "Item and quantity summary"; help: "Print the number of items and total quantity" }
            SwitchRow { field: "whatsAppBill"; text: "Send bill on WhatsApp"; help: "Offer to send the bill to the customer's number" }
            SwitchRow { field: "shareHeldCarts"; text: "Share saved carts"; help: "Carts saved for later show on all your staff devices, not just the one that saved them" }
            SwitchRow { field: "feedbackQr"; text: "Feedback QR on bill"; help: "Customers scan to rate their visit. Needs the QR menu website with Guest feedback on." }
        }
        FormText {
            field: "notePresets"
            label: "Item note presets"
            lines: 2
            placeholderText: "Less spicy, No onion"
            help: "Shown as quick chips when adding an item note. Separate with commas."
        }
        FormField {
            label: "Round off the bill"
            help: part.controller.roundingHint
            SegmentedTabs { field: "rounding"; options: part.controller.roundings }
        }
    }
    TipSettings { controller: part.controller }
    SettingsCard {
        title: "When Save is tapped"
        help: "What happens when you save a bill at the counter."
        OptionBox { field: "onSave"; options: part.controller.onSaves }
    }
    SettingsCard {
        title: "Cooking now on Home"
        help: "Orders shown as kitchen tickets at the top of the Home screen, from when they go to the kitchen until they are served."
        ChipSet { field: "homeOrders"; options: part.controller.orderTypes }
        Box { SwitchRow { field: "homeReadyRow"; text: "Ready to serve row"; help: "Dishes the kitchen marks ready move to their own row above Cooking now" } }
    }
    SettingsCard {
        title: "Kitchen and tokens"
        Box {
            SwitchRow { field: "splitKotByStation"; text: "Split KOT by station"; help: "Each kitchen station gets only its own items" }
            SwitchRow { field: "splitTokenByStation"; text: "Split token by station"; help: "A separate token for each station's items" }
            CountRow { field: "tokenCopies"; text: "Token copies"; least: 1; most: 5; more: "More copies" }
        }
        FormText {
            field: "tokenPrefix"
            label: "Token prefix"
            optional: true
            placeholderText: "T"
            validator: TextRule { capitals: true; most: 4 }
            hints: Qt.ImhUppercaseOnly | Qt.ImhNoPredictiveText
        }
    }
}
