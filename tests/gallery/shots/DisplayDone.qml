import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Windows

// Thanks, and the change.
T.ApplicationWindow {
    visible: true
    CustomerDisplayView {
        anchors.fill: parent
        shown: GuestDisplay { message: `{"k": "done", "name": "Spice Route", "total": 225800, "rcv": 250000, "change": 24200}` }
    }
}
