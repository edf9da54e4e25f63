import QtQuick
import Tillora.Kit
import Tillora.Windows

// What can be printed of a bill, with a line about it.
MenuItem {
    id: choice
    property string hint
    readonly property color ink: danger ? WinPalette.dangerInk : WinPalette.text
    implicitWidth: Math.ceil(texts.implicitWidth) + 24 + 2 * horizontalPadding
    implicitHeight: visible ? 52 : 0
    Accessible.description: hint
    contentItem: Item {}
    Icon {
        x: choice.horizontalPadding
        anchors.verticalCenter: parent.verticalCenter
        name: choice.icon.name
        color: choice.ink
    }
    Column {
        id: texts
        x: choice.horizontalPadding + 24
        anchors.verticalCenter: parent.verticalCenter
        Label {
            text: choice.text
            color: choice.ink
            Accessible.ignored: true
        }
        Caption {
            text: choice.hint
            Accessible.ignored: true
        }
    }
}
