import Tillora.Gallery
import ".."

TouchShot {
    screen: "PrintersPage"
    onReady: page => {
        printers.connectTo(page)
        page.controller.edit("K1")
    }
    SamplePrinters { id: printers }
}
