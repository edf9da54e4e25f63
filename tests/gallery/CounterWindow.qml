import QtQuick
import Tillora.Gallery
import Tillora.Windows

// The counter with a bill that somebody is at.
ShellWindow {
    id: window
    required property string bill
    property BillsToOpen bills: BillsToOpen {}
    Component.onCompleted: Qt.callLater(() => WinShellScope.opened("counter", "WinCounterPage", {start: bills.start(window, bill)}))
}
