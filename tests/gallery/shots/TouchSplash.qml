import QtQuick
import Tillora.Touch
import ".."

TouchCanvas {
    SplashScreen { anchors.fill: parent }
}
