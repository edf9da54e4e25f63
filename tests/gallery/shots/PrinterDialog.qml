import Tillora.Gallery
import ".."

ShellWindow {
    setting: "printers"
    onOpened: page => {
        printers.connectTo(page)
        page.controller.edit("K1")
    }
    SamplePrinters { id: printers }
}
