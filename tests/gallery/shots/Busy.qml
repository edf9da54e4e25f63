import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

T.ApplicationWindow {
    property bool busy: true
    visible: true
    color: WinPalette.layer
    BusyDialog {
        visible: true
        label: "Sending 14 bills to the cloud"
    }
}
