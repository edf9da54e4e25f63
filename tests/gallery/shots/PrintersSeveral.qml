import Tillora.Gallery
import ".."

ShellWindow {
    setting: "printers"
    onOpened: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
