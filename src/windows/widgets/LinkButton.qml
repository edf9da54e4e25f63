import QtQuick
import Tillora.Windows

// A side action that reads as part of the text.
PushButton {
    id: button
    property bool danger: false
    property int lines: 1
    implicitWidth: Math.ceil(implicitContentWidth)
    implicitHeight: implicitContentHeight
    font: Type.body
    opacity: enabled ? 1 : 0.4
    contentItem: Label {
        text: button.text
        font: button.font
        wrapMode: button.lines > 1 ? Text.Wrap : Text.NoWrap
        maximumLineCount: button.lines
        color: button.danger ? WinPalette.dangerInk : WinPalette.accentText
        opacity: button.down ? 0.7 : 1
        Accessible.ignored: true
    }
    background: Item {
        Rectangle {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            height: 1
            visible: button.hovered && button.enabled
            color: button.danger ? WinPalette.dangerInk : WinPalette.accentText
        }
    }
    FocusRing { shown: button.visualFocus }
}
