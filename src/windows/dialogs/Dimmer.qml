import QtQuick
import Tillora.Kit
import Tillora.Windows

// Darkens what waits behind a dialog, once: of several dialogs only the front one has it.
Item {
    id: dimmer
    property int place: 0                // among the open dialogs
    property real margin: 0              // beside that dialog
    readonly property bool isInFront: place >= OpenDialogs.count
    Component.onCompleted: place = ++OpenDialogs.count
    Component.onDestruction: --OpenDialogs.count
    Binding { target: OpenDialogs; property: "margin"; value: dimmer.margin; when: dimmer.isInFront; restoreMode: Binding.RestoreNone }
    Rectangle {
        anchors.fill: parent
        visible: dimmer.isInFront
        color: Theme.dark ? "#99000000" : "#4d000000"
    }
}
