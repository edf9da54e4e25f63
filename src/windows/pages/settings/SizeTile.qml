import Tillora.Windows

// How large something prints.
WinSettingTile {
    id: tile
    required property int size           // a KotFont
    signal changed(int size)
    trailing: WinSegmented {
        segments: [{value: 0, text: "Small"}, {value: 1, text: "Medium"}, {value: 2, text: "Large"}]
        selected: tile.size
        onChanged: value => tile.changed(value)
    }
}
