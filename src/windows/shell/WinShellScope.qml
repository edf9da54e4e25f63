pragma Singleton
import QtQuick
import Tillora.Windows

// How a page reaches the shell around it:  WinShellScope.controller?.go("reports")
QtObject {
    property ShellController controller
    property var page                        // the one that shows; Ctrl+F calls its  function find()  if it has one
    signal switcherWanted()              // another restaurant
    signal newBillWanted()
    signal opened(string place, string page, var properties)     // a page over the first one of another place
}
