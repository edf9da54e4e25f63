import Tillora.Gallery
import ".."

TouchShot {
    screen: "MenuImportPage"
    busy: true
    steps: ["click Choose photos", "click page 1.jpg", "click page 2.jpg", "click Choose 2 files", "click Read my menu (2 photos)", "sees Reading your menu…"]
    SampleMenuPhotos {}
}
