import QtQuick
import Tillora.Windows

// How bills are numbered, and when a day begins.
Column {
    id: tab
    required property BillingSettingsController controller
    readonly property var draft: controller.draft
    width: parent?.width ?? 0

    WinSettingsSection { text: "Invoice number" }
    WinSettingsGroup {
        WinSettingTile {
            title: "Prefix (optional)"
            subtitle: `First bill: ${tab.controller.firstBill}`
            trailing: TextField {
                width: 140
                label: "Prefix"
                placeholderText: "None"
                validator: TextRule { capitals: true; most: 8 }
                text: tab.draft.prefix
                onTextEdited: tab.controller.set("prefix", text)
                onAccepted: tab.controller.save()
            }
        }
    }
    WinNote {
        text: "Bills read INV-001, INV-002… on your first billing device. Other tills add their own letter (INV-B/001) so two never give the same number, even offline. At most 16 characters."
    }

    WinSettingsSection { text: "Reset invoice numbers" }
    WinSettingsGroup {
        WinSettingTile {
            title: "Start again from 1"
            labels: true
            subtitle: tab.controller.resetHint
            trailing: Select {
                width: 200
                label: "Start again from 1"
                model: tab.controller.resets
                value: tab.draft.reset
                onChanged: value => tab.controller.set("reset", value)
            }
        }
        WinSettingTile {
            visible: tab.controller.resetsYearly
            title: "Financial year starts"
            labels: true
            subtitle: tab.controller.financialYear
            trailing: Select {
                width: 200
                label: "Financial year starts"
                model: tab.controller.months
                value: tab.draft.fyStartMonth
                onChanged: value => tab.controller.set("fyStartMonth", value)
            }
        }
        WinSettingTile {
            visible: tab.controller.resetsByCount
            title: "Start again after bill"
            labels: true
            subtitle: tab.controller.resetAfterIsRight ? "The bill after this one is 1 again." : "Enter a number from 9 to 99999999"
            trailing: TextField {
                width: 140
                label: "Start again after bill"
                placeholderText: "9999"
                invalid: !tab.controller.resetAfterIsRight
                validator: TextRule { characters: "0-9"; most: 8 }
                text: tab.draft.resetAfter
                onTextEdited: tab.controller.set("resetAfter", text)
                onAccepted: tab.controller.save()
            }
        }
    }
    WinNote {
        text: tab.controller.numbersRepeat ? "Numbers repeat within a financial year. For GST invoices, a number must not repeat in the same financial year."
                                           : "Every day and every month follow the business day below."
    }

    WinSettingsSection { text: "Business day" }
    WinSettingsGroup {
        WinSettingTile {
            title: "Business day starts"
            labels: true
            subtitle: "Sales after midnight count for the previous day until this time."
            trailing: TimeField {
                label: "Business day starts"
                value: tab.draft.dayStarts
                onChanged: value => tab.controller.set("dayStarts", value)
            }
        }
    }
}
