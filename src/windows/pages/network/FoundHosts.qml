pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Hosts nearby, each of which this PC can ask to let it in.
Column {
    id: hosts
    required property NetworkController lan
    width: parent?.width ?? 0
    WinSettingsSection { text: "Hosts on this Wi-Fi" }
    WinSettingsGroup {
        WinSettingTile {
            visible: hosts.lan.found.length === 0
            compact: true
            title: "Searching… no host found yet"
            trailing: ProgressRing {}
        }
        Repeater {
            model: hosts.lan.found
            WinSettingTile {
                id: host
                required property var modelData
                required property int index
                enabled: !hosts.lan.joining
                clickable: true
                icon.name: Icons.device
                title: modelData.name
                subtitle: modelData.address
                onClicked: hosts.lan.askToJoin(index)
                trailing: Button {
                    main: true
                    text: "Ask to join"
                    onClicked: hosts.lan.askToJoin(host.index)
                }
            }
        }
    }
}
