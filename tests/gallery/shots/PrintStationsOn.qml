import Tillora.Gallery
import ".."

ShellWindow {
    setting: "printstations"
    steps: ["click Print for other devices", "click Chosen"]
    onOpened: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
