import QtQuick
import Tillora.Windows

// One station of the kitchen.
FormDialog {
    id: dialog
    required property string restaurantId
    required property string stationId   // empty: a new one
    readonly property bool isNew: stationId === ""
    form: StationForm {
        id: station
        restaurantId: dialog.restaurantId
        stationId: dialog.stationId
    }
    maximumWidth: 480
    title: isNew ? "New station" : "Edit station"
    confirmLabel: isNew ? "Add station" : "Save station"
    removeLabel: isNew || station.isDefault ? "" : "Delete"

    WinField { field: "name"; label: "Station name"; placeholderText: "e.g. Bar, Chinese, Veg kitchen"; autofocus: true }
    WinSwitchRow {
        field: "usual"
        title: "Default station"
        subtitle: station.isDefault ? "To change it, make another station the default" : "New categories go here unless you choose another"
    }
}
