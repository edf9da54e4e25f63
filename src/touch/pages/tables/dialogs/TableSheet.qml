import QtQuick
import Tillora.Kit
import Tillora.Pages as Pages
import Tillora.Touch

// One table of the floor.
FormSheet {
    id: sheet
    required property string restaurantId
    required property string tableId
    form: Pages.TableEditForm { id: table; restaurantId: sheet.restaurantId; tableId: sheet.tableId }
    title: table.title
    subtitle: table.subtitle
    removeLabel: "Delete"
    actions: IconButton { icon.name: Icons.qr; icon.width: 20; text: "Table QR code"; onClicked: table.showCode() }
    Connections {                            // that code may lead to the website's settings
        target: Pages.Navigation
        function onPushed(): void { sheet.leave() }
    }
    Column {
        width: parent.width
        spacing: Space.medium
        Row {
            width: parent.width
            spacing: Space.small
            FormText { width: (parent.width - Space.small) * 0.65; field: "name"; label: "Name"; maximumLength: 20 }
            FormText { width: (parent.width - Space.small) * 0.35; field: "seats"; label: "Seats"; hints: Qt.ImhDigitsOnly }
        }
        SectionChoice { visible: sections.length > 0; sections: table.sections }
    }
}
