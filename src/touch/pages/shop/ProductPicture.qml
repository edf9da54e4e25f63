import QtQuick
import Tillora.Kit
import Tillora.Touch

// What is sold, whole and on white; until there is a photo, what kind of thing it is.
Rectangle {
    id: frame
    required property string kind
    property string url
    property int iconSize: 36
    readonly property var icons: ({printer: Icons.printer, paper: Icons.receipt, combo: Icons.combo, accessory: Icons.link})
    color: Colors.fill
    Icon { anchors.centerIn: parent; visible: photo.status !== Image.Ready; name: frame.icons[frame.kind] ?? Icons.printer; size: frame.iconSize; color: Colors.muted }
    Picture { id: photo; anchors.fill: parent; whole: true; radius: frame.radius; url: frame.url }
}
