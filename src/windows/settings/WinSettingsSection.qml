import QtQuick
import Tillora.Kit
import Tillora.Windows

// The heading of a group of settings.
Label {
    property int above: 20             // the space above it
    width: parent?.width ?? 0
    topPadding: above
    bottomPadding: Space.small
    font: Type.strong
    Accessible.role: Accessible.Heading
}
