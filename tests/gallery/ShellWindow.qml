import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// The program with one of its places open:  ShellWindow { place: "settings"; setting: "appearance" }
T.ApplicationWindow {
    id: window
    property string place
    property string setting
    visible: true
    color: WinPalette.windowBackground
    Component.onCompleted: {
        if (setting !== "")
            shell.controller.openSetting(setting)
        else if (place !== "")
            shell.controller.go(place)
    }
    WinChrome {
        anchors.fill: parent
        window: window
        navigator: pages
        T.StackView {
            id: pages
            anchors.fill: parent
            initialItem: WinShell { id: shell }
        }
    }
}
