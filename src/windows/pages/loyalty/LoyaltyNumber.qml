import QtQuick
import Tillora.Windows

// A number of the loyalty settings.
WinSettingTile {
    id: tile
    required property LoyaltySettingsController controller
    required property string field
    property bool whole: false
    property string prefix
    property string suffix
    labels: true
    compact: true
    trailing: AmountField {
        width: 140
        label: tile.title
        decimals: tile.whole ? 0 : 2
        prefix: tile.prefix
        suffix: tile.suffix
        text: tile.controller.draft[tile.field]
        onChanged: text => tile.controller.set(tile.field, text)
        onAccepted: tile.controller.save()
    }
}
