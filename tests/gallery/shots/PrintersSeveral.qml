import Tillora.Gallery
import ".."

ShellWindow {
    varies: true
    setting: "printers"
    onOpened: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
