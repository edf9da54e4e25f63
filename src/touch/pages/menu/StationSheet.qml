import QtQuick
import Tillora.Touch

// One station of the kitchen.
FormSheet {
    id: sheet
    required property string restaurantId
    required property string stationId       // empty: a new one
    readonly property bool isNew: stationId === ""
    form: StationForm {
        id: station
        restaurantId: sheet.restaurantId
        stationId: sheet.stationId
    }
    title: isNew ? "New station" : "Edit station"
    saveLabel: isNew ? "Add station" : "Save station"
    removeLabel: isNew || station.isDefault ? "" : "Delete"
    Column {
        width: parent.width
        spacing: 14
        FormText { field: "name"; label: "Station name"; placeholderText: "e.g. Bar, Chinese, Veg kitchen"; autofocus: sheet.isNew }
        Box {
            SwitchRow {
                field: "usual"
                text: "Default station"
                help: station.isDefault ? "To change it, make another station the default" : "New categories go here unless you choose another"
            }
        }
    }
}
