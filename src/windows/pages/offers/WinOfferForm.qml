import QtQuick
import Tillora.Windows

// One offer.
CardForm {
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
        fillsGaps: true
        menuPlace: "Menu"
    }
    title: isNew ? "New offer" : "Edit offer"
    saveLabel: isNew ? "Create offer" : "Save offer"
    canRemove: !isNew
    onSubmitted: offer.save()

    FormCard {
        title: "Details"
        WinField { field: "name"; label: "Offer name"; placeholderText: "e.g. Weekend 10% off"; autofocus: page.isNew }
    }
    FormCard {
        title: "Offer type"
        ChoiceGrid { field: "type"; options: offer.types }
    }
    FormCard {
        title: "The deal"
        CountRow { visible: page.deal.counted; field: "buyQty"; label: "Buy"; most: 20 }
        DishesRow {
            visible: page.deal.items !== ""
            field: "items"
            label: page.deal.items
            dishes: offer.items
            empty: page.deal.noItems
            onClicked: offer.pickItems()
        }
        CountRow { visible: page.deal.counted; field: "getQty"; label: "Get free"; most: 20 }
        DishesRow {
            visible: page.deal.counted
            label: "Items they get"
            dishes: offer.gets
            empty: "Same items"
            onClicked: offer.pickGets()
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
        WinLabeled {
            visible: page.deal.discount
            label: "Discount in"
            WinSegmented {
                segments: offer.amounts
                selected: page.draft.amount
                onChanged: amount => offer.set("amount", amount)
            }
        }
        WinAmountField {
            visible: page.deal.value !== ""
            field: "value"
            label: page.deal.value
            digits: 7
            prefix: page.deal.inMoney ? offer.symbol : ""
            suffix: page.deal.inMoney ? "" : "%"
            placeholderText: page.deal.inMoney ? "100" : "10"
        }
        WinAmountField {
            visible: page.deal.minBill
            field: "minBill"
            label: "Minimum bill"
            optional: true
            digits: 7
            prefix: offer.symbol
            placeholderText: "Any bill"
        }
    }
    FormCard {
        title: "When it applies"
        WinLabeled {
            label: "Order types"
            WinChips { several: true; field: "orderTypes"; options: offer.orderTypes }
        }
        WinSwitchRow { title: "All days"; value: offer.everyDay; onChanged: value => offer.everyDay = value }
        WinChips { visible: !offer.everyDay; several: true; field: "days"; options: offer.weekdays }
    }
    FormCard {
        title: "Who gets it"
        subtitle: "Anything but Everyone applies only when a saved customer is on the bill."
        ChoiceGrid { field: "audience"; options: offer.audiences; least: width }
        CountRow { visible: offer.countsVisits; field: "minVisits"; label: "Earlier visits"; most: 99 }
        Caption {
            width: parent.width
            visible: offer.countsVisits
            wrapMode: Text.Wrap
            text: offer.visitsHelp
        }
    }
    FormCard {
        title: "Status"
        WinSwitchRow { field: "active"; title: "Offer is on"; subtitle: "Turn off to pause it without deleting" }
    }
}
