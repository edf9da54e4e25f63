import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Where an order of the shop is sent.
FormSheet {
    id: sheet
    required property string restaurantId
    required property var address
    readonly property var errors: place.errors
    form: ShopAddressForm { id: place; restaurantId: sheet.restaurantId; address: sheet.address }
    title: "Delivery address"
    subtitle: "We send order updates on WhatsApp to this number."
    saveLabel: "Save address"
    full: true
    Column {
        width: parent.width
        spacing: 14
        FormText { field: "name"; label: "Full name" }
        FormText { field: "phone"; label: "Mobile number"; prefix: "+91"; hints: Qt.ImhDigitsOnly; validator: TextRule { characters: "0-9"; most: 10 } }
        FormText { field: "line1"; label: "Shop / house no., building, street" }
        FormText { field: "line2"; label: "Area, colony"; optional: true }
        FormText { field: "landmark"; label: "Landmark"; optional: true }
        Row {
            id: town
            width: parent.width
            spacing: Space.medium
            FormText { width: town.width - 130 - town.spacing; field: "city"; label: "City" }
            FormText { width: 130; field: "pin"; label: "PIN code"; hints: Qt.ImhDigitsOnly; validator: TextRule { characters: "0-9"; most: 6 } }
        }
        Column {
            width: parent.width
            spacing: Space.small
            Box { PickRow { field: "state"; text: "State"; options: Array.from(place.states) } }
            Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: sheet.errors.state ?? ""; color: Colors.danger }
        }
    }
}
