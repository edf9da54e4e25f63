import QtQuick
import Tillora.Windows

// One charge or discount.
CardForm {
    id: page
    required property string restaurantId
    required property string ruleId
    required property bool isCharge
    readonly property bool isNew: ruleId === ""
    readonly property string noun: preset.noun.toLowerCase()
    form: AdjustmentForm {
        id: preset
        restaurantId: page.restaurantId
        ruleId: page.ruleId
        isCharge: page.isCharge
    }
    title: `${isNew ? "New" : "Edit"} ${noun}`
    saveLabel: `${isNew ? "Create" : "Save"} ${noun}`
    canRemove: !isNew
    onSubmitted: preset.save()

    FormCard {
        title: "Details"
        WinField {
            field: "name"
            label: `${preset.noun} name`
            placeholderText: page.isCharge ? "e.g. Packing charge, Service charge" : "e.g. Staff discount, Festival discount"
            autofocus: page.isNew
        }
        WinLabeled {
            label: `${preset.noun} type`
            WinSegmented {
                segments: preset.amounts
                selected: preset.draft.amount
                onChanged: amount => preset.set("amount", amount)
            }
        }
        WinAmountField {
            field: "value"
            label: "Value"
            digits: 7
            prefix: preset.inMoney ? preset.symbol : ""
            suffix: preset.inMoney ? "" : "%"
            placeholderText: preset.inMoney ? "250" : "5"
            help: preset.valueHelp
        }
    }
    FormCard {
        title: "Apply"
        WinSwitchRow {
            visible: page.isCharge
            field: "automatic"
            title: "Add automatically"
            subtitle: preset.draft.automatic ? "Added by itself to the order types below" : "The cashier adds it to a bill when needed"
        }
        WinSwitchRow { field: "active"; title: `${preset.noun} is on`; subtitle: "Turn off to pause it without deleting" }
        WinLabeled {
            visible: page.isCharge && preset.draft.automatic
            label: "Order types"
            WinChips { several: true; field: "orderTypes"; options: preset.orderTypes }
        }
    }
}
