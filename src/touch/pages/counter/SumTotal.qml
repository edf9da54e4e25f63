import QtQuick
import Tillora.Touch

// What the sums above come to.
Item {
    id: sum
    required property string text
    required property string amount
    width: parent?.width ?? 0
    height: Math.max(40, figure.implicitHeight + 12)
    Divider { color: Colors.line }
    Label { height: parent.height; text: sum.text; font: Type.strong }
    Label { id: figure; anchors.right: parent.right; height: parent.height; text: sum.amount; font: Type.title }
}
