pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// What prints when a bill is saved.
WinExpanderTile {
    id: tile
    required property BillingSettingsController controller
    readonly property var draft: controller.draft
    title: "When Save is tapped"
    subtitle: "What happens when you save a bill at the counter."
    trailing: Label { text: tile.controller.onSaves[tile.draft.onSave].text; color: WinPalette.textSecondary }
    Repeater {
        model: tile.controller.onSaves
        WinSettingTile {
            id: choice
            required property var modelData
            title: modelData.text
            subtitle: modelData.help
            nested: true
            compact: true
            clickable: true
            focusPolicy: Qt.NoFocus      // the button has it
            onClicked: tile.controller.set("onSave", modelData.value)
            trailing: RadioButton {
                chosen: tile.draft.onSave === choice.modelData.value
                Accessible.name: choice.title
                onClicked: tile.controller.set("onSave", choice.modelData.value)
            }
        }
    }
}
