import QtQuick
import Tillora.Touch

// One charge or discount.
SettingsForm {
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

    SettingsCard {
        title: "Details"
        FormText {
            field: "name"
            label: `${preset.noun} name`
            placeholderText: page.isCharge ? "e.g. Packing charge, Service charge" : "e.g. Staff discount, Festival discount"
        }
        FormField {
            label: `${preset.noun} type`
            SegmentedTabs { field: "amount"; options: preset.amounts }
        }
        RuleValue {
            field: "value"
            label: "Value"
            prefix: preset.inMoney ? preset.symbol : ""
            suffix: preset.inMoney ? "" : "%"
            placeholderText: preset.inMoney ? "250" : "5"
            help: preset.valueHelp
        }
    }
    SettingsCard {
        title: "Apply"
        Box {
            SwitchRow {
                visible: page.isCharge
                field: "automatic"
                text: "Add automatically"
                help: preset.draft.automatic ? "Added by itself to the order types below" : "The cashier adds it to a bill when needed"
            }
            SwitchRow { field: "active"; text: `${preset.noun} is on`; help: "Turn off to pause it without deleting" }
        }
        FormField {
            visible: page.isCharge && preset.draft.automatic
            label: "Order types"
            ChipSet { field: "orderTypes"; options: preset.orderTypes }
        }
    }
}
