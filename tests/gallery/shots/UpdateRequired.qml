// Too old
import ".."
import Tillora.Pages
import Tillora.Windows

ShellWindow {
    place: "menu"
    UpdateGate { update: ProgramUpdate {} }
}
