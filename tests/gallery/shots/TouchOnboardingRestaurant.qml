import Tillora.Touch
import ".."

// A long name, while the keyboard is open.
TouchShot {
    screen: "OnboardingPage"
    properties: ({})
    onReady: page => {
        Keyboard.height = 260
        page.controller.next()
        page.controller.restaurantName = "ஸ்ரீ கிருஷ்ணா பவன் உயர்தர சைவ உணவகம்"
    }
}
