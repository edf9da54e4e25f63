import QtQuick
import Tillora.Kit
import Tillora.Touch

// Where a picture comes from, and a way to take it away.
Sheet {
    id: sheet
    required property bool canRemove
    property string removeLabel: "Remove photo"
    signal chosen()
    signal removed()
    Column {
        width: parent.width
        spacing: Space.small
        Button {
            width: parent.width
            icon.name: Icons.folder
            text: "Choose a file"
            onClicked: {
                sheet.accept()
                sheet.chosen()
            }
        }
        Button {
            width: parent.width
            visible: sheet.canRemove
            danger: true
            icon.name: Icons.bin
            text: sheet.removeLabel
            onClicked: {
                sheet.accept()
                sheet.removed()
            }
        }
    }
}
