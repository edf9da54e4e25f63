import QtQuick
import Tillora.Windows

// One line of text among the settings of the restaurant. Enter saves them all.
WinSettingTile {
    id: tile
    required property RestaurantSettingsController controller
    required property string field       // by the name that the controller knows
    property alias placeholderText: box.placeholderText
    property alias prefix: box.prefix
    property alias validator: box.validator
    subtitle: "Optional"
    labels: true
    trailing: TextField {
        id: box
        width: 280
        label: tile.title
        text: tile.controller.draft[tile.field]
        onTextEdited: tile.controller.set(tile.field, text)
        onAccepted: tile.controller.save()
    }
}
