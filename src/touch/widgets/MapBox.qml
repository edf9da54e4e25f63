import QtQuick
import Tillora.Kit
import Tillora.Touch

// A place on the map, or the way to one. This device shows no maps itself: a tap opens them in the program that does.
Rectangle {
    id: map
    property bool isRoute: false
    signal openWanted()
    implicitWidth: parent?.width ?? 0
    implicitHeight: 220
    radius: Size.radius
    color: Colors.fill
    border.color: Colors.line
    Column {
        anchors.centerIn: parent
        spacing: Space.medium
        Icon { anchors.horizontalCenter: parent.horizontalCenter; name: map.isRoute ? Icons.navigate : Icons.place; size: 40; color: Colors.muted }
        Button { text: "Open in Google Maps"; onClicked: map.openWanted() }
    }
}
