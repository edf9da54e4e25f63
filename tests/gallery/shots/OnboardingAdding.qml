import QtQuick
import ".."
import Tillora.Windows

OuterWindow {
    page: WinOnboardingPage {
        adding: true
        Component.onCompleted: {
            controller.next()            // without a name
            controller.country = "AE"
        }
    }
}
