import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Whether guests can pay a bill by scanning it, and to whom.
SettingsCard {
    id: card
    required property UpiQrForm upi
    title: "UPI payment QR"
    help: "A QR with the exact amount due prints on the bill. The customer scans it with any UPI app (GPay, PhonePe, Paytm, BHIM) and the money goes straight to your UPI ID. Check your UPI app to see it arrive."
    Connections {
        target: card.upi
        function onMissing(): void { upiId.forceActiveFocus() }
    }
    Box {
        SwitchRow {
            text: "UPI QR on bill"
            help: "On unpaid bills, and bills paid by UPI"
            value: card.upi.on
            onChanged: value => card.upi.on = value
        }
        PickRow {
            visible: card.upi.on && card.upi.accounts.length > 1
            text: "Pay into"
            options: card.upi.accounts
            selected: card.upi.picked
            onChanged: value => card.upi.picked = value
        }
    }
    FormText {
        id: upiId
        visible: card.upi.on && card.upi.picked === ""
        label: "Your UPI ID"
        placeholderText: "yourshop@okbank"
        help: "In your UPI app, under your profile or your QR code. A business (merchant) UPI ID works best."
        error: card.upi.problem
        validator: TextRule { characters: "\\S" }
        hints: Qt.ImhEmailCharactersOnly | Qt.ImhNoAutoUppercase
        text: card.upi.typed
        onChanged: text => card.upi.typed = text
    }
    Remark {
        visible: text !== "" && upiId.visible
        iconName: Icons.check
        text: card.upi.hint
        ink: Colors.brand
    }
}
