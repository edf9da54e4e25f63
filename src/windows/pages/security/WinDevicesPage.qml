pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Where this account is signed in.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property DevicesController controller: DevicesController {}
    title: "Signed-in devices"
    Label {
        width: parent.width
        bottomPadding: Space.large
        wrapMode: Text.Wrap
        text: "Every phone, tablet or PC signed in to your account. Sign out one you lost or no longer use."
        color: WinPalette.textSecondary
    }
    WinSettingsGroup {
        visible: page.controller.known
        Repeater {
            model: page.controller.devices
            WinSettingTile {
                id: tile
                required property string deviceId
                required property string iconName
                required property string name
                required property string times
                required property bool isThis
                icon.name: iconName
                title: name
                subtitle: times
                trailing: [
                    WinBadge {
                        anchors.verticalCenter: parent?.verticalCenter
                        visible: tile.isThis
                        text: "This device"
                        tone: Tint.Success
                    },
                    IconButton {
                        visible: !tile.isThis
                        icon.name: Icons.signOut
                        text: "Sign out"
                        Accessible.name: "Sign out " + tile.name
                        onClicked: page.controller.signOut(tile.deviceId)
                    }
                ]
            }
        }
    }
    ProgressRing {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: !page.controller.known && page.controller.error === ""
    }
    WinCard {
        width: parent.width
        visible: !page.controller.known && page.controller.error !== ""
        WinRetry {
            width: parent.width
            message: page.controller.error
            onRetry: page.controller.load()
        }
    }
}
