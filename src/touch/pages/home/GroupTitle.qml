import QtQuick
import Tillora.Kit
import Tillora.Touch

// The name of a group of rows or tiles.
Label {
    topPadding: Space.medium
    bottomPadding: Space.small
    width: parent?.width ?? 0
    font { family: Type.family; pixelSize: Type.tag.pixelSize; weight: Font.Bold; capitalization: Font.AllUppercase; letterSpacing: 0.5 }
    color: Colors.muted
    Accessible.role: Accessible.Heading
}
