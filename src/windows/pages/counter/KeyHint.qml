import QtQuick
import Tillora.Kit
import Tillora.Windows

// A key, and what it does on this page.
Row {
    id: hint
    required property string key
    required property string text
    spacing: 6
    rightPadding: Space.small
    WinKbd {
        anchors.verticalCenter: parent.verticalCenter
        label: hint.key
    }
    Caption {
        anchors.verticalCenter: parent.verticalCenter
        text: hint.text
        Accessible.name: `${hint.key}: ${text}`      // the button of this name is another thing
    }
}
