import Tillora.Windows

// What can only be read.
WinSettingTile {
    id: tile
    required property string value
    trailing: Label { text: tile.value }
}
