import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Windows

// What guests see before their bill.
T.ApplicationWindow {
    visible: true
    CustomerDisplayView {
        anchors.fill: parent
        shown: GuestDisplay { message: `{"k": "idle", "name": "Spice Route", "msg": "Welcome! Try our winter thali, ₹320"}` }
    }
}
