import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// The one figure that matters, with what it was before. A tap tells how it comes about.
T.AbstractButton {
    id: figure
    required property var sales              // {label, value, caption, badge}
    implicitWidth: parent?.width ?? 0
    implicitHeight: words.height + 36
    text: `${sales.label}, ${sales.value}`
    scale: down ? 0.98 : 1
    Behavior on scale { PressMotion { down: figure.down } }
    background: Rectangle { radius: 8; color: Colors.band }
    Column {
        id: words
        x: 18
        y: 18
        width: parent.width - 36
        Label { text: figure.sales.label; font: Type.small; color: "#a9c4b4" }
        Label {
            width: parent.width
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 20
            text: figure.sales.value
            font: Type.make(40, Font.Bold, -1)
            color: "white"
        }
        Label { width: parent.width; wrapMode: Text.Wrap; text: figure.sales.caption; font: Type.small; color: "#a9c4b4" }
        Label {
            width: parent.width
            visible: text !== ""
            topPadding: 8
            wrapMode: Text.Wrap
            text: figure.sales.badge
            font: Type.smallStrong
            color: text.startsWith("−") ? "#ffb3ac" : Colors.accent
        }
    }
    Icon { anchors { right: parent.right; rightMargin: 14 } y: 18; name: Icons.chevronRight; size: 18; color: "#a9c4b4" }
    FocusRing { shown: figure.visualFocus; around: 8 }
}
