import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// The till's window. Its first page comes with the shell.
T.ApplicationWindow {
    id: window
    flags: Qt.Window | Qt.FramelessWindowHint
    width: 1280
    height: 720
    minimumWidth: 1024
    minimumHeight: 640
    color: WinPalette.windowBackground
    title: "Tillora"
    WinChrome {
        anchors.fill: parent
        window: window
        navigator: navigator
        T.StackView {
            id: navigator
            anchors.fill: parent
        }
    }
    Shortcut {
        sequence: "F11"
        autoRepeat: false
        onActivated: WinFrame.toggleFullScreen(window)
    }
}
