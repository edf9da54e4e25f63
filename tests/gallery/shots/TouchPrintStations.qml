import Tillora.Gallery
import ".."

TouchShot {
    screen: "PrintStationsPage"
    steps: ["tap Print for other devices"]
    onReady: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
