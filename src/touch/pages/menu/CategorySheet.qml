import QtQuick
import Tillora.Kit
import Tillora.Touch

// One category of the menu.
FormSheet {
    id: sheet
    required property string restaurantId
    required property string categoryId      // empty: a new one
    readonly property bool isNew: categoryId === ""
    readonly property var station: Array.from(category.stations).find(station => station.value === category.draft.station)
    form: CategoryForm {
        id: category
        restaurantId: sheet.restaurantId
        categoryId: sheet.categoryId
    }
    title: isNew ? "New category" : "Edit category"
    saveLabel: isNew ? "Add category" : "Save category"
    removeLabel: isNew ? "" : "Delete"
    canConfirm: !category.saving && !picture.photo.busy
    Column {
        width: parent.width
        spacing: 14
        Row {
            width: parent.width
            spacing: Space.large
            PhotoField {
                id: picture
                size: 84
                url: category.photo
                target: category.photoTarget
            }
            FormText {
                width: parent.width - picture.width - parent.spacing
                field: "name"
                label: "Category name"
                placeholderText: "e.g. Starters"
                autofocus: sheet.isNew
            }
        }
        Box {
            ValueRow {
                text: "Station"
                value: sheet.station ? sheet.station.text + (sheet.station.trailing ? " (default)" : "") : ""
                onClicked: Routes.ask("PickDialog", {title: "Choose station", items: Array.from(category.stations), selected: category.draft.station},
                                      index => category.set("station", category.stations[index].value))
            }
            SwitchRow { field: "onQrMenu"; text: "Show on QR menu"; help: "Off hides the category and its dishes from guests" }
        }
    }
}
