import QtQuick
import Tillora.Kit
import Tillora.Windows

// The terms of one delivery app.
WinFormFrame {
    id: page
    required property string restaurantId
    required property string platformId      // empty: a new one
    property string suggestion               // an app that we know
    readonly property bool isNew: platformId === ""
    form: PlatformForm {
        id: app
        restaurantId: page.restaurantId
        platformId: page.platformId
        suggestion: page.suggestion
    }
    title: isNew ? "New platform" : `Edit ${app.storedName}`
    saveLabel: isNew ? "Add platform" : "Save"
    canRemove: !isNew
    WinField { field: "name"; label: "Name"; placeholderText: "Swiggy, Zomato, ONDC…"; autofocus: page.isNew && page.suggestion === "" }
    FieldPair {
        WinAmountField { field: "commission"; label: "Commission"; suffix: "%"; placeholderText: "22"; help: "Of the order value (items after discounts, before GST)." }
        WinAmountField { field: "fixed"; label: "Fixed fee per order"; optional: true; prefix: app.symbol }
    }
    FieldPair {
        WinAmountField { field: "gateway"; label: "Payment gateway fee"; optional: true; suffix: "%"; placeholderText: "1.84"; help: "Of what the customer paid." }
        WinAmountField { field: "feeGst"; label: "GST on fees"; suffix: "%"; help: "Charged on the commission, fixed fee and gateway fee." }
    }
    FieldPair {
        WinAmountField { field: "tds"; label: "TDS / TCS held back"; optional: true; suffix: "%"; help: "Of the order value." }
        WinAmountField { field: "markup"; label: "Menu prices on the platform"; optional: true; suffix: "% higher"; help: "Bills for this platform are priced this much above your menu." }
    }
    WinSwitchRow {
        field: "paysGst"
        title: "Platform pays the GST"
        subtitle: "Section 9(5): the platform collects and pays GST on restaurant orders. Turn off only if you pay it yourself."
    }
    WinSwitchRow { visible: !page.isNew; field: "hidden"; title: "Hide on new bills" }
}
