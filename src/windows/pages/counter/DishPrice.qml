import QtQuick
import Tillora.Windows

// The foot of a dish's tile: what it costs, and what to know before it is sold. Where both don't fit beside each other, they
// take two lines.
Item {
    id: foot
    required property DishTile tile
    readonly property bool fits: tag.text === "" || price.implicitWidth + tag.implicitWidth + 6 <= width
    implicitHeight: fits ? 22 : 42
    TextMetrics { id: whole; text: foot.tile.tag; font: Type.captionStrong }
    Label {
        id: price
        width: Math.min(implicitWidth, parent.width)
        height: foot.fits ? 22 : 20
        text: foot.tile.price
        color: foot.tile.active ? WinPalette.textSecondary : WinPalette.dangerInk
        Accessible.ignored: true
    }
    WinBadge {
        id: tag
        x: foot.fits ? parent.width - width : 0
        y: parent.height - height
        width: Math.min(implicitWidth, parent.width)
        visible: text !== ""
        text: whole.width + 16 <= parent.width ? foot.tile.tag : foot.tile.briefTag
        tone: foot.tile.tagTone
    }
}
