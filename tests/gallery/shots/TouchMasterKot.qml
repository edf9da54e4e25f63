import Tillora.Gallery
import ".."

TouchShot {
    screen: "PrintersPage"
    steps: ["tap Set up Master KOT", "tap Bill printer"]
    onReady: page => printers.connectTo(page)
    SamplePrinters { id: printers }
}
