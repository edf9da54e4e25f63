import QtQuick
import Tillora.Pages
import Tillora.Windows

// One table of the floor.
FormDialog {
    id: dialog
    required property string restaurantId
    required property string tableId
    form: TableEditForm { id: table; restaurantId: dialog.restaurantId; tableId: dialog.tableId }
    title: table.title
    maximumWidth: 480
    removeLabel: "Delete"
    Caption { width: parent.width; visible: text !== ""; text: table.subtitle }
    FieldPair {
        WinField { field: "name"; label: "Name"; maximumLength: 20; autofocus: true }
        WinField { field: "seats"; label: "Seats"; validator: Digits {} }
    }
    WinLabeled {
        visible: table.sections.length > 0
        label: "Section"
        WinChips { field: "sectionId"; options: table.sections }
    }
}
