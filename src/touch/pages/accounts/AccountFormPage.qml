import QtQuick
import Tillora.Pages
import Tillora.Touch

// One of the restaurant's own accounts. Each kind asks only for what fits it.
SettingsForm {
    id: page
    required property string restaurantId
    property string accountId                // empty: a new one …
    property int kind: 0                     // … of this kind
    form: AccountForm {
        id: account
        restaurantId: page.restaurantId
        accountId: page.accountId
        kind: page.kind
        onFinished: result => {
            if (!result)                     // deleted: its page below goes, too
                Navigation.pop()
        }
    }
    title: account.title
    saveLabel: account.saveLabel
    canRemove: accountId !== ""

    function has(field: string): bool { return Array.from(account.fields).includes(field) }

    SettingsCard {
        title: account.kindLabel
        FormText { field: "name"; label: "Name"; placeholderText: account.nameHint; autofocus: page.accountId === "" }
        Box {
            visible: page.has("provider")
            PickRow { field: "provider"; text: account.providerLabel; options: account.apps }
        }
        FormText {
            visible: page.has("upiId")
            field: "upiId"
            label: "UPI ID"
            optional: true
            placeholderText: "yourshop@okbank"
            help: "Prints as a payment QR on bills when picked in Billing settings → Bill Receipt."
            hints: Qt.ImhEmailCharactersOnly | Qt.ImhNoAutoUppercase
        }
        FormText { visible: page.has("bank"); field: "bank"; label: "Bank"; optional: true; placeholderText: "HDFC Bank" }
        Box {
            visible: page.has("network")
            PickRow { field: "network"; text: "Card network"; options: account.networks }
        }
        FormText {
            visible: page.has("lastFour")
            field: "lastFour"
            label: "Last 4 digits"
            optional: true
            placeholderText: "4242"
            help: "Only the last 4 digits are kept, never the full number."
            hints: Qt.ImhDigitsOnly
            validator: TextRule { characters: "0-9"; most: 4 }
        }
        AmountText { visible: page.has("limit"); field: "limit"; label: "Credit limit"; optional: true; prefix: account.symbol }
    }
    SettingsCard {
        visible: page.has("opening")
        title: account.openingTitle
        help: account.openingHelp
        FormText {
            field: "opening"
            label: "Amount"
            optional: true
            prefix: account.symbol
            hints: Qt.ImhFormattedNumbersOnly
            validator: TextRule { characters: "0-9.,\\-"; most: 13 }
        }
    }
    SettingsCard {
        visible: page.has("archived")
        title: "Status"
        Box {
            SwitchRow { field: "archived"; text: "Archived"; help: "Hidden when picking an account. Its history is kept." }
        }
    }
}
