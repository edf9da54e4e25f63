import QtQuick
import Tillora.Kit
import Tillora.Windows

// One category of the menu.
FormDialog {
    id: dialog
    required property string restaurantId
    required property string categoryId  // empty: a new one
    readonly property bool isNew: categoryId === ""
    form: CategoryForm {
        id: category
        restaurantId: dialog.restaurantId
        categoryId: dialog.categoryId
    }
    maximumWidth: 520
    title: isNew ? "New category" : "Edit category"
    confirmLabel: isNew ? "Add category" : "Save category"
    removeLabel: isNew ? "" : "Delete"
    canConfirm: !category.saving && !picture.photo.busy

    Row {
        width: parent.width
        spacing: Space.large
        WinPhotoField {
            id: picture
            url: category.photo
            target: category.photoTarget
        }
        WinField {
            width: parent.width - picture.width - parent.spacing
            field: "name"
            label: "Category name"
            placeholderText: "e.g. Starters"
            autofocus: true
        }
    }
    WinSelect {
        field: "station"
        label: "Station"
        options: Array.from(category.stations).map(station => ({value: station.value, text: station.trailing ? `${station.text} (default)` : station.text}))
    }
    WinSwitchRow {
        field: "onQrMenu"
        title: "Show on QR menu"
        subtitle: "Off hides the category and its dishes from guests"
    }
}
