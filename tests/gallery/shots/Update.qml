// Before an update
import ".."
import QtQuick
import Tillora.Pages
import Tillora.Windows

ShellWindow {
    place: "menu"
    UpdateCard { anchors { right: parent.right; bottom: parent.bottom; margins: 16 } update: ProgramUpdate {} }
}
