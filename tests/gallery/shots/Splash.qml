import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

T.ApplicationWindow {
    visible: true
    SplashScreen { anchors.fill: parent }
}
