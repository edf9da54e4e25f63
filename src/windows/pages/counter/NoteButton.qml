import QtQuick
import Tillora.Windows

// What the kitchen should mind with an item; a click changes it.
PushButton {
    id: button
    required property string note
    readonly property bool isSet: note !== ""
    implicitWidth: Math.ceil(implicitContentWidth)
    implicitHeight: 22
    text: isSet ? "Edit item note" : "Add item note"
    background: Rectangle {
        radius: 4
        color: button.isSet ? WinPalette.infoFill : "transparent"
    }
    contentItem: Label {
        leftPadding: button.isSet ? 8 : 0
        rightPadding: leftPadding
        text: button.isSet ? button.note : button.text
        font: button.isSet ? Type.captionStrong : Type.caption
        color: button.isSet ? WinPalette.infoInk : WinPalette.accentText
        Accessible.ignored: true
    }
    FocusRing { shown: button.visualFocus }
    Tip { text: button.text; wanted: button.hovered }
}
