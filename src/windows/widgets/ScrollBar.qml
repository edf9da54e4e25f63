import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Thin, and wider under the mouse; not there when everything fits.
T.ScrollBar {
    id: bar
    implicitWidth: orientation === Qt.Vertical ? 10 : 100
    implicitHeight: orientation === Qt.Vertical ? 100 : 10
    padding: hovered || pressed ? 2 : 4
    minimumSize: 0.06
    visible: size > 0 && size < 1
    contentItem: Rectangle {
        radius: Math.min(width, height) / 2
        color: WinPalette.textTertiary
        opacity: bar.pressed ? 0.9 : bar.hovered ? 0.7 : 0.4
        Behavior on opacity { NumberAnimation { duration: Motion.quick } }
    }
}
