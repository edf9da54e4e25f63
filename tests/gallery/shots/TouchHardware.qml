import Tillora.Gallery
import ".."

TouchShot {
    screen: "HardwarePage"
    onReady: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
