import QtQuick
import Tillora.Touch
import ".."

TouchShot {
    property bool busy: true
    Component.onCompleted: dialog.open()
    BusyDialog { id: dialog; label: "Setting up your restaurant…" }
}
