import QtQuick
import Tillora.Touch

// A dish's name on its tile. It gets smaller until its longest word fits: no word is broken.
Label {
    id: name
    required property real room              // for a word, whatever lies over the tile's corner at the moment
    readonly property real longest: usual.font.pixelSize > 0 ? Math.max(...text.split(/[\s/-]+/).map(word => usual.advanceWidth(word))) : 0
    wrapMode: Text.Wrap
    verticalAlignment: Text.AlignTop
    lineHeight: Type.lineHeight(Type.smallStrong.pixelSize)
    font { family: Type.family; weight: Type.smallStrong.weight; pixelSize: Math.max(10, Math.floor(Type.smallStrong.pixelSize * Math.min(1, room / longest))) }
    Accessible.ignored: true
    FontMetrics { id: usual; font: Type.smallStrong }
}
