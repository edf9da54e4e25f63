import QtQuick
import Tillora.Kit
import Tillora.Windows

// A switch that also says its state. The page keeps the value; disabled it only shows it.
Row {
    id: toggle
    required property string label       // read by screen readers
    property bool value: false
    property string textOn: "On"
    property string textOff: "Off"
    signal changed(bool value)
    spacing: Space.medium
    Label {
        text: toggle.value ? toggle.textOn : toggle.textOff
        color: toggle.enabled ? WinPalette.text : WinPalette.textTertiary
        Accessible.ignored: true
    }
    Switch {
        anchors.verticalCenter: parent.verticalCenter
        label: toggle.label
        value: toggle.value
        onChanged: value => toggle.changed(value)
    }
}
