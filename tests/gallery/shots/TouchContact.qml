import Tillora.Touch
import ".."

TouchShot {
    screen: "ContactPage"
    properties: ({})
    onReady: page => {
        Keyboard.height = 260
        page.controller.edit("asha@spiceroute")
        page.controller.submit()
    }
}
