import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// The window that faces the customer. It takes no keys from the till.
T.ApplicationWindow {
    flags: Qt.Window | Qt.WindowDoesNotAcceptFocus
    x: 40
    y: 40
    width: 1024
    height: 600
    color: WinPalette.windowBackground
    title: "Tillora Customer Display"
    Label {
        anchors.centerIn: parent
        text: "Welcome"
        font: Type.figure
        color: WinPalette.textSecondary
    }
}
