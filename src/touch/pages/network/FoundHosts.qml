pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Hosts nearby, each of which this device can ask to let it in.
Box {
    id: hosts
    required property NetworkController lan
    visible: hosts.lan.found.length > 0
    Repeater {
        model: hosts.lan.found
        Entry {
            required property var modelData
            required property int index
            iconName: Icons.counter
            text: modelData.name
            detail: modelData.address
            leads: false
            ruled: false
            onClicked: hosts.lan.askToJoin(index)
            Label { text: "Ask to join"; font: Type.smallStrong; color: Colors.brand }
        }
    }
}
