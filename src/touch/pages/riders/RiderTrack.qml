import QtQuick
import Tillora.Kit
import Tillora.Touch

// Where one rider is, and the way to their first door.
Rectangle {
    id: track
    required property var seen               // see RidersController
    signal mapWanted()
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 28
    radius: 8
    color: Colors.raised
    border.color: Colors.line
    Column {
        id: all
        x: 14
        y: 14
        width: parent.width - 2 * x
        spacing: Space.medium
        Label { width: parent.width; text: track.seen.text ?? ""; font: Type.smallStrong }
        Button { width: parent.width; icon.name: track.seen.drop ? Icons.navigate : Icons.place; text: "Open in Google Maps"; onClicked: track.mapWanted() }
    }
}
