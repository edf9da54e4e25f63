import Tillora.Pages
import Tillora.Windows

// One of the restaurant's own accounts. Each kind asks only for what fits it.
CardForm {
    id: page
    required property string restaurantId
    required property string accountId
    required property int kind               // of a new one
    readonly property bool isNew: accountId === ""
    form: AccountForm {
        id: account
        restaurantId: page.restaurantId
        accountId: page.accountId
        kind: page.kind
    }
    title: account.title
    saveLabel: account.saveLabel
    canRemove: !isNew
    onSubmitted: account.save()

    function has(field: string): bool { return Array.from(account.fields).includes(field) }

    FormCard {
        title: account.kindLabel
        WinField { field: "name"; label: "Name"; placeholderText: account.nameHint; autofocus: page.isNew }
        WinSelect { visible: page.has("provider"); field: "provider"; label: account.providerLabel; placeholderText: "Choose"; options: account.apps }
        WinField {
            visible: page.has("upiId")
            field: "upiId"
            label: "UPI ID"
            optional: true
            placeholderText: "yourshop@okbank"
            help: "Prints as a payment QR on bills when picked in Billing settings → Bill Receipt."
        }
        WinField { visible: page.has("bank"); field: "bank"; label: "Bank"; optional: true; placeholderText: "HDFC Bank" }
        WinSelect { visible: page.has("network"); field: "network"; label: "Card network"; placeholderText: "Choose"; options: account.networks }
        WinField {
            visible: page.has("lastFour")
            field: "lastFour"
            label: "Last 4 digits"
            optional: true
            placeholderText: "4242"
            help: "Only the last 4 digits are kept, never the full number."
            validator: TextRule { characters: "0-9"; most: 4 }
        }
        WinAmountField { visible: page.has("limit"); field: "limit"; label: "Credit limit"; optional: true; prefix: account.symbol }
    }
    FormCard {
        visible: page.has("opening")
        title: account.openingTitle
        subtitle: account.openingHelp
        WinField { field: "opening"; label: "Amount"; optional: true; prefix: account.symbol; validator: TextRule { characters: "0-9.,\\-"; most: 13 } }
    }
    FormCard {
        visible: page.has("archived")
        title: "Status"
        WinSwitchRow { field: "archived"; title: "Archived"; subtitle: "Hidden when picking an account. Its history is kept." }
    }
}
