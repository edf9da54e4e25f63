import QtQuick
import Tillora.Windows

// A kind of printer to add, and what it is for.
MenuItem {
    id: entry
    required property string help
    implicitHeight: 36 + 2 * verticalPadding
    verticalPadding: 10
    contentItem: Column {
        Label {
            text: entry.text
            Accessible.ignored: true
        }
        Caption { text: entry.help }
    }
}
