import QtQuick
import Tillora.Windows

// How bills are numbered, rounded and saved, and what the kitchen gets.
Column {
    id: tab
    required property BillingSettingsController controller
    readonly property var draft: controller.draft

    NumberSettings { controller: tab.controller }

    WinSettingsSection { text: "Billing" }
    WinSettingsGroup {
        DraftSwitch {
            controller: tab.controller
            field: "calculateChange"
            title: "Calculate change"
            subtitle: "Show the change to return when a customer pays cash"
        }
        DraftSwitch {
            controller: tab.controller
            field: "itemSummary"
            title: "Item and quantity summary"
            subtitle: "Print the number of items and total quantity"
        }
        DraftSwitch {
            controller: tab.controller
            field: "whatsAppBill"
            title: "Send bill on WhatsApp"
            subtitle: "Offer to send the bill to the customer's number"
        }
        DraftSwitch {
            controller: tab.controller
            field: "shareHeldCarts"
            title: "Share saved carts"
            subtitle: "Carts saved for later show on all your staff devices, not just the one that saved them"
        }
        DraftSwitch {
            controller: tab.controller
            field: "feedbackQr"
            title: "Feedback QR on bill"
            subtitle: "Customers scan to rate their visit. Needs the QR menu website with Guest feedback on."
        }
        WinSettingTile {
            title: "Round off the bill"
            subtitle: tab.controller.roundingHint
            trailing: WinSegmented {
                segments: tab.controller.roundings
                selected: tab.draft.rounding
                onChanged: value => tab.controller.set("rounding", value)
            }
        }
        WinSettingTile {
            title: "Item note presets"
            subtitle: "Shown as quick chips when adding an item note. Separate with commas."
            below: TextArea {
                width: parent.width
                label: "Item note presets"
                placeholderText: "Less spicy, No onion"
                minLines: 1
                maxLines: 2
                text: tab.draft.notePresets
                onTextEdited: tab.controller.set("notePresets", text)
            }
        }
    }

    WinSettingsSection { text: "When Save is tapped" }
    WinSettingsGroup {
        OnSaveTile { controller: tab.controller }
    }

    WinSettingsSection { text: "Kitchen and tokens" }
    WinSettingsGroup {
        DraftSwitch {
            controller: tab.controller
            field: "splitKotByStation"
            title: "Split KOT by station"
            subtitle: "Each kitchen station gets only its own items"
        }
        DraftSwitch {
            controller: tab.controller
            field: "splitTokenByStation"
            title: "Split token by station"
            subtitle: "A separate token for each station's items"
        }
        WinSettingTile {
            title: "Token prefix (optional)"
            trailing: TextField {
                width: 140
                label: "Token prefix"
                placeholderText: "T"
                validator: TextRule { capitals: true; most: 4 }
                text: tab.draft.tokenPrefix
                onTextEdited: tab.controller.set("tokenPrefix", text)
                onAccepted: tab.controller.save()
            }
        }
        WinSettingTile {
            title: "Token copies"
            trailing: WinStepper {
                min: 1
                max: 5
                unit: "copies"
                value: tab.draft.tokenCopies
                onChanged: value => tab.controller.set("tokenCopies", value)
            }
        }
    }
}
