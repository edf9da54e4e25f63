import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A small count with one button less and one more. The page keeps the value.
T.Control {
    id: stepper
    required property double value
    property double min: 0
    property double max: Infinity
    property string unit                 // "Fewer copies", "More copies"
    property string text: value          // how the value is written
    property bool removes: false         // less than `min` takes the thing away: the button shows a bin
    signal changed(double value)
    implicitWidth: 98
    implicitHeight: 28
    padding: 1
    opacity: enabled ? 1 : 0.4
    background: Rectangle {
        radius: 4
        color: WinPalette.card
        border.color: WinPalette.stroke
    }
    contentItem: RowLayout {
        spacing: 0
        IconButton {
            Layout.fillHeight: true
            readonly property bool last: stepper.removes && stepper.value <= stepper.min
            enabled: stepper.value > stepper.min || last
            icon.name: last ? Icons.bin : Icons.minus
            color: last ? WinPalette.danger : WinPalette.accentText
            text: last ? "Remove" : `Fewer ${stepper.unit}`.trim()
            onClicked: stepper.changed(stepper.value - 1)
        }
        Label {
            Layout.fillWidth: true
            horizontalAlignment: Text.AlignHCenter
            text: stepper.text
            font: Type.strong
        }
        IconButton {
            Layout.fillHeight: true
            enabled: stepper.value < stepper.max
            icon.name: Icons.add
            color: WinPalette.accentText
            text: `More ${stepper.unit}`.trim()
            onClicked: stepper.changed(stepper.value + 1)
        }
    }
}
