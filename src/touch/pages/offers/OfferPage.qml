import QtQuick
import Tillora.Pages as Pages
import Tillora.Touch

// One offer.
SettingsForm {
    id: page
    required property string restaurantId
    required property string ruleId
    readonly property bool isNew: ruleId === ""
    readonly property var draft: offer.draft
    readonly property var deal: offer.deal
    form: OfferForm {
        id: offer
        restaurantId: page.restaurantId
        ruleId: page.ruleId
        menuPlace: "More → Menu"
    }
    title: isNew ? "New offer" : "Edit offer"
    saveLabel: isNew ? "Create offer" : "Save offer"
    canRemove: !isNew

    SettingsCard {
        title: "Details"
        FormText { field: "name"; label: "Offer name"; placeholderText: "e.g. Weekend 10% off" }
    }
    SettingsCard {
        title: "Offer type"
        OptionBox { field: "type"; options: offer.types }
    }
    SettingsCard {
        title: "The deal"
        Box {
            visible: page.deal.items !== ""
            CountRow { visible: page.deal.counted; field: "buyQty"; text: "Buy"; least: 1; most: 20 }
            ValueRow {
                id: items
                readonly property Pages.FormField at: Pages.FormField { control: items; name: "items" }     // a complaint leads here
                text: page.deal.items
                value: offer.items || page.deal.noItems
                prompts: offer.items === ""
                onClicked: offer.pickItems()
            }
            CountRow { visible: page.deal.counted; field: "getQty"; text: "Get free"; least: 1; most: 20 }
            ValueRow {
                visible: page.deal.counted
                text: "Items they get"
                value: offer.gets || "Same items"
                prompts: offer.gets === ""
                onClicked: offer.pickGets()
            }
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: offer.byWeight
        }
        Caption {
            visible: page.deal.counted
            text: `Buy ${page.draft.buyQty}, get ${page.draft.getQty} free.`
        }
        FormField {
            visible: page.deal.discount
            label: "Discount in"
            SegmentedTabs { field: "amount"; options: offer.amounts }
        }
        RuleValue {
            visible: page.deal.value !== ""
            field: "value"
            label: page.deal.value
            prefix: page.deal.inMoney ? offer.symbol : ""
            suffix: page.deal.inMoney ? "" : "%"
            placeholderText: page.deal.inMoney ? "100" : "10"
        }
        RuleValue {
            visible: page.deal.minBill
            field: "minBill"
            label: "Minimum bill"
            optional: true
            prefix: offer.symbol
            placeholderText: "Any bill"
        }
    }
    SettingsCard {
        title: "When it applies"
        FormField {
            label: "Order types"
            ChipSet { field: "orderTypes"; options: offer.orderTypes }
        }
        Box {
            SwitchRow { text: "All days"; value: offer.everyDay; onChanged: value => offer.everyDay = value }
        }
        ChipSet { visible: !offer.everyDay; field: "days"; options: offer.weekdays }
    }
    SettingsCard {
        title: "Who gets it"
        help: "Anything but Everyone applies only when a saved customer is on the bill."
        OptionBox { field: "audience"; options: offer.audiences }
        Box {
            visible: offer.countsVisits
            CountRow { field: "minVisits"; text: "Earlier visits"; least: 1; most: 99 }
        }
        Caption {
            width: parent.width
            visible: offer.countsVisits
            wrapMode: Text.Wrap
            text: offer.visitsHelp
        }
    }
    SettingsCard {
        title: "Status"
        Box {
            SwitchRow { field: "active"; text: "Offer is on"; help: "Turn off to pause it without deleting" }
        }
    }
}
