import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Many tables at once: their names follow from the first.
FormDialog {
    id: dialog
    required property string restaurantId
    required property string sectionId
    form: NewTablesForm { id: tables; restaurantId: dialog.restaurantId; sectionId: dialog.sectionId }
    title: "Add tables"
    maximumWidth: 520
    confirmLabel: tables.saveLabel
    WinLabeled {
        label: "Section"
        WinChips { field: "sectionId"; options: tables.sections }
    }
    Row {
        width: parent.width
        spacing: Space.medium
        readonly property real each: (width - 2 * spacing) / 3
        WinField { width: parent.each; field: "prefix"; label: "Prefix"; maximumLength: 6; autofocus: true }
        WinField { width: parent.each; field: "from"; label: "From"; validator: Digits {} }
        WinField { width: parent.each; field: "count"; label: "How many"; validator: Digits {} }
    }
    WinField { field: "seats"; label: "Seats each"; optional: true; validator: Digits {} }
    Caption { width: parent.width; wrapMode: Text.Wrap; text: tables.preview }
}
