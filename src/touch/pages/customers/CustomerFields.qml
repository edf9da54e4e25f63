import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What can be known about a customer. Nothing but the name is needed.
Column {
    id: fields
    required property CustomerRecordForm customer
    readonly property bool isNew: customer.customerId === ""
    width: parent?.width ?? 0
    spacing: 10
    SettingsCard {
        title: "Contact"
        FormText { field: "name"; label: "Name"; placeholderText: "Ananya Iyer"; autofocus: fields.isNew }
        FormText {
            field: "phone"
            label: "Phone"
            optional: true
            placeholderText: "98765 43210"
            hints: Qt.ImhDialableCharactersOnly
            validator: TextRule { characters: "0-9+ ()\\-"; most: 20 }
        }
        FormText { field: "email"; label: "Email"; optional: true; placeholderText: "name@example.com"; hints: Qt.ImhEmailCharactersOnly }
    }
    SettingsCard {
        title: "Address"
        help: "For deliveries. Paste the location they share on WhatsApp or Google Maps to find the door."
        FormText { field: "address"; label: "Address"; optional: true; placeholderText: "Flat, street, area, landmark"; lines: 3; maximumLength: 240 }
        FormText {
            field: "map"
            label: "Map location"
            optional: true
            placeholderText: "https://maps.app.goo.gl/…"
            help: "A Google Maps link, or latitude, longitude."
            hints: Qt.ImhUrlCharactersOnly
        }
        Row {
            id: pin
            readonly property var place: fields.customer.place
            readonly property color ink: [Colors.muted, Colors.warning, Colors.brand][place.state]
            width: parent.width
            visible: where.text !== ""
            spacing: 6
            Icon { name: Icons.place; size: 18; color: pin.ink }
            Label { id: where; width: parent.width - 24; wrapMode: Text.Wrap; text: pin.place.text; font: Type.small; color: pin.ink }
        }
        Flow {
            width: parent.width
            spacing: Space.small
            ActionTile { icon.name: Icons.paste; text: "Paste link"; onClicked: fields.customer.pasteLink() }
            ActionTile { icon.name: Icons.place; text: "Pick on map"; onClicked: fields.customer.pickPlace() }
            ActionTile { icon.name: Icons.map; text: "Open in Maps"; onClicked: fields.customer.openMap() }
        }
    }
    SettingsCard {
        title: "Special days"
        help: "Birthdays and anniversaries coming up are shown on the Customers screen. The year is optional."
        Box {
            ValueRow { text: "Birthday"; value: fields.customer.birthday || "Add"; prompts: fields.customer.birthday === ""; onClicked: fields.customer.pickDay("birthday") }
            ValueRow { text: "Anniversary"; value: fields.customer.anniversary || "Add"; prompts: fields.customer.anniversary === ""; onClicked: fields.customer.pickDay("anniversary") }
        }
    }
    SettingsCard {
        title: "Business and credit"
        FormText {
            field: "gstin"
            label: "GSTIN"
            optional: true
            placeholderText: "29ABCDE1234F1Z5"
            hints: Qt.ImhUppercaseOnly
            validator: TextRule { characters: "0-9A-Z"; capitals: true; most: 15 }
        }
        FormText {
            field: "creditLimit"
            label: "Credit limit"
            optional: true
            prefix: fields.customer.symbol
            help: "Billing warns before going over it. Empty: no limit."
            hints: Qt.ImhFormattedNumbersOnly
        }
        FormText { field: "note"; label: "Note"; optional: true; placeholderText: "Likes it less spicy"; lines: 2; maximumLength: 240 }
    }
    SettingsCard {
        visible: fields.customer.hasOpening
        title: "Opening balance"
        help: "What they already owe you today, or have paid in advance. It is the first entry on their account and cannot be changed later."
        SegmentedTabs { field: "paidAhead"; options: fields.customer.openings }
        FormText { field: "opening"; label: "Amount"; optional: true; prefix: fields.customer.symbol; hints: Qt.ImhFormattedNumbersOnly }
    }
    SettingsCard {
        visible: !fields.isNew
        Box {
            SwitchRow { field: "archived"; text: "Archived"; help: "Hidden from the list and when billing. Their history is kept." }
        }
    }
}
