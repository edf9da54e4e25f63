import Tillora.Gallery
import ".."

TouchShot {
    screen: "PrintersPage"
    steps: ["tap Where KOTs go"]
    onReady: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
