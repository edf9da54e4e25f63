import Tillora.Gallery
import ".."

TouchShot {
    screen: "PrintersPage"
    steps: ["tap Where KOTs go", "tap Drinks"]
    onReady: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
