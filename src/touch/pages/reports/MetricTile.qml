import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// One figure of a period, and how it has changed. A `slim` one needs a line of its own, but no more.
T.AbstractButton {
    id: tile
    required property var metric             // {icon, label, value, change, lost}
    property bool slim: false
    implicitHeight: slim ? Math.max(Size.target, value.height + 20) : value.y + value.height + name.height + 14
    text: `${metric.label}, ${metric.value}`
    scale: down ? 0.97 : 1
    Behavior on scale { PressMotion { down: tile.down } }
    background: Rectangle { radius: 8; color: Colors.raised; border.color: Colors.line }
    Icon {
        x: 14
        y: tile.slim ? (tile.height - height) / 2 : 14
        name: tile.metric.icon ?? Icons.unavailable
        size: 18
        color: tile.metric.lost ? Colors.danger : Colors.brand
    }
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
        x: tile.slim ? parent.width - width - 14 : 14
        y: tile.slim ? (tile.height - height) / 2 : 42
        width: tile.slim ? implicitWidth : parent.width - 28
        fontSizeMode: tile.slim ? Text.FixedSize : Text.HorizontalFit
        minimumPixelSize: 14
        text: tile.metric.value
        font: tile.slim ? Type.link : Type.title
        color: tile.metric.lost ? Colors.danger : Colors.ink
        Accessible.ignored: true
    }
    Caption {
        id: name
        x: tile.slim ? 42 : 14
        y: tile.slim ? (tile.height - height) / 2 : value.y + value.height
        width: (tile.slim ? value.x : parent.width - 14) - x
        text: tile.metric.label
        Accessible.ignored: true
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
