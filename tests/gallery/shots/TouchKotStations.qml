import Tillora.Gallery
import ".."

TouchShot {
    screen: "PrintersPage"
    onReady: page => {
        printers.connectTo(page)
        page.controller.chooseStations("K1")
    }
    SamplePrinters { id: printers }
}
