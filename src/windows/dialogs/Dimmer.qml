import QtQuick
import Tillora.Kit
import Tillora.Windows

// Darkens what waits behind a dialog, once: of several dialogs only the front one has it.
Item {
    id: dimmer
    property int place: 0                // among the open dialogs
    Component.onCompleted: place = ++OpenDialogs.count
    Component.onDestruction: --OpenDialogs.count
    Rectangle {
        anchors.fill: parent
        visible: dimmer.place >= OpenDialogs.count
        color: Theme.dark ? "#99000000" : "#4d000000"
    }
}
