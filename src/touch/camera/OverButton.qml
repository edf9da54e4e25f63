import QtQuick
import QtQuick.Templates as T
import Tillora.Touch

// A button over a camera's picture, whatever that shows.
T.Button {
    id: button
    focusPolicy: Qt.TabFocus
    implicitWidth: Math.ceil(implicitContentWidth) + 24
    implicitHeight: Size.target
    font: Type.smallStrong
    contentItem: ButtonContent {
        icon: button.icon.name
        label: button.text
        font: button.font
        ink: "white"
    }
    background: Rectangle {
        radius: Size.radius
        color: button.down ? "#c0000000" : "#80000000"
    }
    FocusRing { shown: button.visualFocus }
}
