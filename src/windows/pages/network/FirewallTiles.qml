import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Whether this PC's firewall lets other devices in. Where none runs there is nothing to say.
Column {
    id: tiles
    required property NetworkController lan
    readonly property var wall: lan.firewall
    width: parent?.width ?? 0
    visible: wall.title !== undefined
    WinSettingsSection { text: "Firewall" }
    WinSettingsGroup {
        WinSettingTile {
            compact: true
            icon.name: tiles.wall.isFine ? Icons.shield : Icons.warning
            title: tiles.wall.title ?? ""
            trailing: Button {
                enabled: !(tiles.wall.busy ?? false)
                text: "Check again"
                onClicked: tiles.lan.refresh()
            }
        }
        WinSettingTile {
            visible: title !== ""
            nested: true
            compact: true
            title: tiles.wall.problem ?? ""
            trailing: Button {
                enabled: !(tiles.wall.busy ?? false)
                text: tiles.wall.action ?? ""
                onClicked: tiles.lan.openFirewall()
            }
        }
    }
}
