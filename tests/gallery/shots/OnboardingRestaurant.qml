import QtQuick
import ".."
import Tillora.Windows

OuterWindow {
    page: WinOnboardingPage {
        Component.onCompleted: {
            controller.next()
            controller.restaurantName = "Green Leaf Kitchen"
        }
    }
}
