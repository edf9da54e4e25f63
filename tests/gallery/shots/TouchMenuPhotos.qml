import Tillora.Gallery
import ".."

TouchShot {
    screen: "MenuImportPage"
    steps: ["click Choose photos", "click page 1.jpg", "click page 2.jpg", "click page 3.jpg", "click Choose 3 files", "sees Read my menu (3 photos)"]
    SampleMenuPhotos {}
}
