import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

T.ApplicationWindow {
    width: 1440
    height: 900
    visible: true
    color: WinPalette.windowBackground
    title: "Tillora"
}
