import QtQuick
import Tillora.Touch

// A sentence or two in the middle of their place. The lines are of like length, so that no last word stands alone.
Label {
    id: said
    property real most: Math.min(parent?.width ?? 0, 340)
    readonly property int lines: Math.ceil(measure.advanceWidth / most)
    readonly property real even: lines < 2 ? most : Math.min(most, measure.advanceWidth / lines + 40)
    x: ((parent?.width ?? 0) - width) / 2
    width: even
    horizontalAlignment: Text.AlignHCenter
    wrapMode: Text.Wrap
    TextMetrics { id: measure; font: said.font; text: said.text }
}
