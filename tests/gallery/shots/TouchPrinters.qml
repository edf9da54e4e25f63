import Tillora.Gallery
import ".."

TouchShot {
    screen: "PrintersPage"
    onReady: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
