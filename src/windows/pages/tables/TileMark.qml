import QtQuick
import Tillora.Kit
import Tillora.Windows

// A mark in the corner of a table's tile. What waits for somebody has a fill, the rest is only a symbol.
Rectangle {
    id: mark
    property string icon
    property string text
    property bool urgent: false
    property bool filled: urgent || text !== ""
    required property string hint
    required property color ink
    implicitWidth: filled ? Math.max(24, name.implicitWidth + 12) : 18
    implicitHeight: 18
    radius: 9
    color: urgent ? "#c42b1c" : filled ? WinPalette.accent : "transparent"
    Accessible.role: Accessible.StaticText
    Accessible.name: hint
    Icon {
        anchors.centerIn: parent
        visible: mark.text === ""
        size: mark.filled ? 12 : 16
        filled: mark.filled
        name: mark.icon
        color: mark.urgent ? "white" : mark.filled ? WinPalette.onAccent : mark.ink
    }
    Label {
        id: name
        anchors.centerIn: parent
        text: mark.text
        font: Type.captionStrong
        color: WinPalette.onAccent
        Accessible.ignored: true
    }
    HoverHandler { id: pointer }
    Tip { text: mark.hint; wanted: pointer.hovered }
}
