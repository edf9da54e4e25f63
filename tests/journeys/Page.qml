import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// A page with something to ask about.
T.ApplicationWindow {
    id: window
    width: 1024
    height: 700
    visible: true
    property int saved: 0
    Button {
        text: "Delete"
    }
    Shortcut {
        sequence: "F8"
        onActivated: ++window.saved
    }
}
