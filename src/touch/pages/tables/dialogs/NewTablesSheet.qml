import QtQuick
import Tillora.Kit
import Tillora.Pages as Pages
import Tillora.Touch

// Many tables at once: their names follow from the first.
FormSheet {
    id: sheet
    required property string restaurantId
    required property string sectionId
    form: Pages.NewTablesForm { id: tables; restaurantId: sheet.restaurantId; sectionId: sheet.sectionId }
    title: "Add tables"
    saveLabel: tables.saveLabel
    Column {
        width: parent.width
        spacing: Space.medium
        SectionChoice { sections: tables.sections }
        Row {
            width: parent.width
            spacing: Space.small
            readonly property real each: (width - 2 * spacing) / 3
            FormText { width: parent.each; field: "prefix"; label: "Prefix"; maximumLength: 6 }
            FormText { width: parent.each; field: "from"; label: "From"; hints: Qt.ImhDigitsOnly }
            FormText { width: parent.each; field: "count"; label: "How many"; hints: Qt.ImhDigitsOnly }
        }
        FormText { field: "seats"; label: "Seats each"; optional: true; hints: Qt.ImhDigitsOnly }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: tables.preview }
    }
}
