import QtQuick
import Tillora.Windows

// A setting that is on or off; a click anywhere on it changes it.
WinSettingTile {
    id: tile
    property bool value: false
    signal changed(bool value)
    clickable: enabled
    focusPolicy: Qt.NoFocus              // the switch has it
    onClicked: changed(!value)
    trailing: WinToggle {
        enabled: tile.enabled
        label: tile.title
        value: tile.value
        onChanged: value => tile.changed(value)
    }
}
