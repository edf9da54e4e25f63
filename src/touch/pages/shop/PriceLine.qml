import QtQuick
import Tillora.Touch

// What it costs, what it costs elsewhere, and how much less that is.
Flow {
    id: line
    required property string price
    property string before
    property string off
    property font font: Type.section
    readonly property int smaller: Math.max(12, Math.round(0.72 * line.font.pixelSize))
    spacing: 6
    Label { id: now; text: line.price; font: line.font }
    Label { height: now.height; visible: text !== ""; text: line.before; font { family: Type.family; pixelSize: line.smaller; strikeout: true } color: Colors.muted; Accessible.name: `Instead of ${text}` }
    Label { height: now.height; visible: text !== ""; text: line.off; font { family: Type.family; pixelSize: line.smaller; weight: Font.Bold } color: Colors.brand }
}
