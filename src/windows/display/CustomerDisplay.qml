import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Windows

// The window that faces the customer. It takes no keys from the till.
T.ApplicationWindow {
    id: window
    required property GuestDisplay shown
    flags: Qt.Window | Qt.WindowDoesNotAcceptFocus
    x: 40
    y: 40
    width: 1024
    height: 600
    title: "Tillora Customer Display"
    CustomerDisplayView {
        anchors.fill: parent
        shown: window.shown
    }
}
