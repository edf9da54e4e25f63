import Tillora.Gallery
import ".."

TouchShot {
    screen: "PrintersPage"
    steps: ["tap Add another KOT printer"]
    onReady: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
