import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// On or off at once. The page keeps the value: it gives `value` and listens to changed.
T.CheckBox {
    id: control
    required property string label       // read by screen readers
    property bool value: false
    property bool quiet: false           // in a list, where nearly all are on
    readonly property bool filled: value && !quiet
    signal changed(bool value)
    implicitWidth: 40
    implicitHeight: 20
    opacity: enabled ? 1 : 0.4
    checkState: value ? Qt.Checked : Qt.Unchecked
    nextCheckState: () => checkState       // what the page says, until it says otherwise
    Accessible.name: label
    onClicked: changed(!value)
    background: Rectangle {
        radius: 10
        color: control.filled ? WinPalette.accent : control.value ? WinPalette.successFill : WinPalette.card
        border.width: control.filled ? 0 : 1
        border.color: control.value ? WinPalette.accent : WinPalette.textTertiary
        HoverFill {
            anchors.fill: parent
            radius: 10
            hovered: control.hovered
            selected: control.down
        }
    }
    indicator: Rectangle {
        readonly property int size: control.hovered ? 14 : 12
        x: (control.value ? 30 : 10) - size / 2
        y: 10 - size / 2
        width: size
        height: size
        radius: size / 2
        color: control.filled ? WinPalette.onAccent : control.value ? WinPalette.accent : control.quiet ? WinPalette.textTertiary : WinPalette.textSecondary
        Behavior on x { NumberAnimation { duration: Motion.move; easing.type: Easing.OutCubic } }
    }
    FocusRing { shown: control.visualFocus; around: 10 }
}
