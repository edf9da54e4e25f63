pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Devices of the restaurant that stay in step over its own network: this PC is their host, or joins one.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property NetworkController lan: NetworkController { restaurantId: page.restaurantId }
    readonly property var status: lan.status
    title: "Local network"
    actions: IconButton {
        icon.name: Icons.refresh
        text: "Refresh"
        onClicked: page.lan.refresh()
    }

    Column {
        width: parent.width
        visible: page.lan.ready
        StatusCard {
            icon: Icons.network
            tone: page.status.tone
            title: page.status.title
            text: page.lan.place !== "" ? `${page.lan.place} · ${page.status.text}` : page.status.text !== "" ? page.status.text : "Keep devices in sync over Wi-Fi, even without internet."
            more: page.lan.waiting
        }
        Repeater {                           // somebody stands there and waits: first, and with the buttons
            model: page.lan.joins
            JoinRequestBar {
                required property var modelData
                title: modelData.title
                text: modelData.text
                onAnswered: isAllowed => page.lan.answer(modelData.requestId, isAllowed)
            }
        }
        Item { width: 1; height: Space.medium }
        WinSettingsGroup {
            visible: page.lan.mayHost
            WinToggleTile {
                icon.name: Icons.counter
                title: "Use as host"
                subtitle: page.lan.switching !== "" ? page.lan.switching : "The counter till or tablet that stays on"
                value: page.lan.hosts
                enabled: page.lan.switching === ""
                onChanged: on => page.lan.setHosting(on)
            }
        }
        Column {
            width: parent.width
            visible: page.lan.role === "host"
            WinSettingsSection { visible: page.lan.peers.length > 0; text: "Connected devices" }
            WinSettingsGroup {
                visible: page.lan.peers.length > 0
                Repeater {
                    model: page.lan.peers
                    WinSettingTile {
                        required property var modelData
                        compact: true
                        icon.name: modelData.own ? Icons.counter : Icons.device
                        title: modelData.name
                        subtitle: modelData.address
                    }
                }
            }
            WinSettingsSection { text: "Add other devices" }
            HostCard {
                code: page.lan.code
                onRenewed: page.lan.renewCode()
            }
            FirewallTiles { lan: page.lan }
        }
        Column {
            width: parent.width
            visible: page.lan.role === "off"
            WinSettingsSection { text: "Join a host" }
            WinSteps { steps: ["On the counter device, turn on <b>Use as host</b>", "Pick it below, or scan the code on its screen", "Tap <b>Allow</b> on the host"] }
            FoundHosts { lan: page.lan }
            Item { width: 1; height: Space.small }
            Row {
                spacing: Space.small
                Button {
                    icon.name: Icons.qr
                    text: "Scan code"
                    onClicked: page.lan.scanCode()
                }
                Button {
                    text: "Type code"
                    onClicked: page.lan.typeCode()
                }
            }
        }
        Column {
            width: parent.width
            visible: page.lan.role === "joined"
            FoundHosts { visible: page.lan.found.length > 0; lan: page.lan }
            WinSettingsSection { text: "Host" }
            WinSettingsGroup {
                WinSettingTile {
                    icon.name: Icons.counter
                    title: page.lan.host
                    trailing: Button {
                        text: "Disconnect"
                        onClicked: page.lan.disconnectFromHost()
                    }
                }
            }
            Item { width: 1; height: Space.small }
            Row {
                spacing: Space.small
                Button {
                    icon.name: Icons.qr
                    text: "Scan again"
                    onClicked: page.lan.scanCode()
                }
                Button {
                    text: "Type a code"
                    onClicked: page.lan.typeCode()
                }
            }
        }
        Item { width: 1; height: Space.page }
        WinSettingsGroup {
            WinExpanderTile {
                compact: true
                icon.name: Icons.help
                title: "Not connecting? Check these"
                Repeater {
                    model: page.lan.tips
                    WinSettingTile {
                        required property string modelData
                        nested: true
                        compact: true
                        title: modelData
                    }
                }
            }
        }
    }
}
