pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

WinSettingsScaffold {
    id: page
    required property string restaurantId
    property AppearanceController controller: AppearanceController {}
    title: "Appearance"
    WinSettingsSection { text: "App theme"; above: Space.medium }
    WinSettingsGroup {
        Repeater {
            model: [{title: "System", hint: "Match the desktop's setting"}, {title: "Light", hint: "Always light"}, {title: "Dark", hint: "Always dark"}]
            WinSettingTile {
                id: choice
                required property var modelData
                required property int index
                title: modelData.title
                subtitle: modelData.hint
                compact: true
                clickable: true
                onClicked: page.controller.choose(index)
                trailing: RadioButton {
                    chosen: page.controller.mode === choice.index
                    focusPolicy: Qt.NoFocus
                    Accessible.name: choice.title
                    onClicked: page.controller.choose(choice.index)
                }
            }
        }
    }
    WinNote { text: "Saved on this PC." }
}
