import QtQuick
import Tillora.Kit
import Tillora.Touch

// A colour to choose.
Pressable {
    id: swatch
    required property string colour          // "": none yet
    property color ink: "white"              // on it
    property bool chosen: false
    width: 48
    height: 48
    text: colour
    Accessible.role: Accessible.RadioButton
    Accessible.checked: chosen
    Rectangle { anchors.centerIn: parent; width: 46; height: 46; radius: 23; visible: swatch.chosen; color: "transparent"; border { width: 2; color: Colors.ink } }
    Rectangle {
        anchors.centerIn: parent
        width: 38
        height: 38
        radius: 19
        color: swatch.colour === "" ? Colors.fill : swatch.colour
        border.color: Colors.line            // black is seen in the dark, too
        Icon { anchors.centerIn: parent; visible: name !== ""; name: swatch.icon.name || (swatch.chosen ? Icons.check : ""); color: swatch.colour === "" ? Colors.ink : swatch.ink }
    }
    FocusRing { shown: swatch.visualFocus; around: 24 }
}
