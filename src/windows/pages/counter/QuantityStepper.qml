import QtQuick
import Tillora.Kit
import Tillora.Windows

// How many of a line: one less, one more, or typed.
Rectangle {
    id: stepper
    required property string quantity
    required property bool isLast        // one less takes the line away
    signal less()
    signal more()
    signal edited()
    implicitWidth: cells.width + 2
    implicitHeight: 30
    radius: 4
    color: "transparent"
    border.color: WinPalette.strokeStrong
    Row {
        id: cells
        x: 1
        y: 1
        height: parent.height - 2
        IconButton {
            height: parent.height
            icon.name: stepper.isLast ? Icons.bin : Icons.minus
            color: stepper.isLast ? WinPalette.danger : WinPalette.accentText
            text: stepper.isLast ? "Remove" : "One less"
            onClicked: stepper.less()
        }
        PushButton {
            id: figure
            width: 34                    // whatever the number: the buttons stay where they are
            height: parent.height
            text: "Change quantity"
            onClicked: stepper.edited()
            background: HoverFill { hovered: figure.hovered; selected: figure.down }
            contentItem: Label {
                horizontalAlignment: Text.AlignHCenter
                text: stepper.quantity
                font: Type.strong
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 9
                Accessible.ignored: true
            }
            FocusRing { shown: figure.visualFocus }
            Tip { text: figure.text; wanted: figure.hovered }
        }
        IconButton {
            height: parent.height
            icon.name: Icons.add
            color: WinPalette.accentText
            text: "One more"
            onClicked: stepper.more()
        }
    }
}
