import Tillora.Gallery
import ".."

ShellWindow {
    setting: "hardware"
    onOpened: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
