import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A customer's details. Nothing but the name is needed.
CardForm {
    id: page
    required property string restaurantId
    required property string customerId
    readonly property bool isNew: customerId === ""
    form: CustomerRecordForm {
        id: customer
        restaurantId: page.restaurantId
        customerId: page.customerId
    }
    title: isNew ? "New customer" : "Edit customer"
    saveLabel: isNew ? "Add customer" : "Save"
    canRemove: customer.canRemove
    onSubmitted: customer.save()

    FormCard {
        title: "Contact"
        WinField { field: "name"; label: "Name"; placeholderText: "Ananya Iyer"; autofocus: page.isNew }
        FieldPair {
            WinField { field: "phone"; label: "Phone"; optional: true; placeholderText: "98765 43210"; validator: TextRule { characters: "0-9+ ()\\-"; most: 20 } }
            WinField { field: "email"; label: "Email"; optional: true; placeholderText: "name@example.com" }
        }
    }
    FormCard {
        title: "Address"
        subtitle: "For deliveries. Paste the location they share on WhatsApp or Google Maps to find the door."
        WinTextBox { field: "address"; label: "Address"; optional: true; placeholderText: "Flat, street, area, landmark"; minLines: 3; maxLines: 5; maximumLength: 240 }
        WinField {
            field: "map"
            label: "Map location"
            optional: true
            placeholderText: "https://maps.app.goo.gl/…"
            help: "A Google Maps link, or latitude, longitude."
        }
        Flow {
            width: parent.width
            spacing: Space.small
            Button { icon.name: Icons.paste; text: "Paste link"; onClicked: customer.pasteLink() }
            Button { icon.name: Icons.map; text: "Open in Maps"; onClicked: customer.openMap() }
        }
    }
    FormCard {
        title: "Special days"
        subtitle: "Birthdays and anniversaries coming up are shown on the Customers screen. The year is optional."
        WinFormRow {
            label: "Birthday"
            Button { text: customer.birthday || "Add"; Accessible.name: `Birthday, ${text}`; onClicked: customer.pickDay("birthday") }
        }
        WinFormRow {
            label: "Anniversary"
            Button { text: customer.anniversary || "Add"; Accessible.name: `Anniversary, ${text}`; onClicked: customer.pickDay("anniversary") }
        }
    }
    FormCard {
        title: "Business and credit"
        FieldPair {
            WinField { field: "gstin"; label: "GSTIN"; optional: true; placeholderText: "29ABCDE1234F1Z5"; validator: TextRule { characters: "0-9A-Z"; capitals: true; most: 15 } }
            WinAmountField { field: "creditLimit"; label: "Credit limit"; optional: true; prefix: customer.symbol; help: "Billing warns before going over it. Empty: no limit." }
        }
        WinTextBox { field: "note"; label: "Note"; optional: true; placeholderText: "Likes it less spicy"; minLines: 2; maxLines: 4; maximumLength: 240 }
    }
    FormCard {
        visible: customer.hasOpening
        title: "Opening balance"
        subtitle: "What they already owe you today, or have paid in advance. It is the first entry on their account and cannot be changed later."
        WinSegmented { segments: customer.openings; selected: customer.draft.paidAhead; onChanged: value => customer.set("paidAhead", value) }
        WinAmountField { field: "opening"; label: "Amount"; optional: true; prefix: customer.symbol }
    }
    FormCard {
        visible: !page.isNew
        title: "Status"
        WinSwitchRow { field: "archived"; title: "Archived"; subtitle: "Hidden from the list and when billing. Their history is kept." }
    }
}
