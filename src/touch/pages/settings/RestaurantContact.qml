import QtQuick
import Tillora.Pages
import Tillora.Touch

// How guests reach the restaurant.
SettingsCard {
    id: card
    required property RestaurantSettingsController controller
    FormText {
        field: "phone"
        label: "Phone number"
        optional: true
        prefix: card.controller.dial
        placeholderText: "98765 43210"
        hints: Qt.ImhDialableCharactersOnly
    }
    FormText {
        field: "email"
        label: "Email"
        optional: true
        placeholderText: "hello@spiceroute.in"
        hints: Qt.ImhEmailCharactersOnly | Qt.ImhNoAutoUppercase
    }
    FormText {
        field: "website"
        label: "Website"
        optional: true
        placeholderText: "spiceroute.in"
        hints: Qt.ImhUrlCharactersOnly | Qt.ImhNoAutoUppercase
    }
    FormText {
        field: "address"
        label: "Address"
        optional: true
        lines: 3
        placeholderText: "Shop no., street, area, city, PIN code"
    }
    Box {
        FixedRow { text: "Country"; value: card.controller.country }
        FixedRow { visible: value !== ""; text: "State"; value: card.controller.state }
    }
}
