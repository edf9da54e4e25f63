import QtQuick
import QtQuick.Templates as T
import Tillora.Kit

T.ApplicationWindow {
    width: 1440
    height: 900
    visible: true
    color: Theme.window
    title: "Tillora"
}
