import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// One figure of a period, and how it has changed.
T.AbstractButton {
    id: tile
    required property var metric             // {icon, label, value, change}
    implicitHeight: value.y + value.height + name.height + 14
    text: `${metric.label}, ${metric.value}`
    scale: down ? 0.97 : 1
    Behavior on scale { PressMotion { down: tile.down } }
    background: Rectangle { radius: 8; color: Colors.raised; border.color: Colors.line }
    Icon { x: 14; y: 14; name: tile.metric.icon ?? Icons.unavailable; size: 18; color: Colors.brand }
    Label {
        anchors { right: parent.right; rightMargin: 14 }
        y: 14
        text: tile.metric.change ?? ""
        font: Type.tag
        color: text.startsWith("−") ? Colors.danger : Colors.brand
        Accessible.ignored: true
    }
    Label {
        id: value
        x: 14
        y: 42
        width: parent.width - 28
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 14
        text: tile.metric.value
        font: Type.title
        color: tile.metric.lost ? Colors.danger : Colors.ink
        Accessible.ignored: true
    }
    Caption { id: name; x: 14; y: value.y + value.height; width: parent.width - 28; text: tile.metric.label; Accessible.ignored: true }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
