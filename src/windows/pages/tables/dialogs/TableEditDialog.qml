import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// One table of the floor.
FormDialog {
    id: dialog
    required property string restaurantId
    required property string tableId
    form: TableEditForm { id: table; restaurantId: dialog.restaurantId; tableId: dialog.tableId }
    header: DialogHead {
        title: table.title
        subtitle: table.subtitle
        IconButton { icon.name: Icons.qr; text: "Table QR code"; onClicked: table.showCode() }
    }
    maximumWidth: 480
    Connections {                            // its code may lead to the website's settings
        target: WinShellScope.controller
        function onSettingChanged(): void { dialog.reject() }
    }
    removeLabel: "Delete"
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
