import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

T.ProgressBar {
    id: bar
    required property string label       // read by screen readers
    property color color: WinPalette.accent
    implicitWidth: 240
    implicitHeight: 4
    Accessible.name: label
    background: Rectangle {
        radius: 2
        color: WinPalette.selected
    }
    contentItem: Item {
        clip: true
        Rectangle {
            width: (bar.indeterminate ? 0.3 : bar.position) * bar.width
            height: parent.height
            radius: 2
            color: bar.color
            NumberAnimation on x {
                running: bar.indeterminate && bar.visible && !Motion.reduced
                loops: Animation.Infinite
                from: -0.3 * bar.width
                to: bar.width
                duration: 1400
            }
        }
    }
}
