pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What this PC tells of, and for the owner tonight's summary as it will read.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property NotificationsController alerts: NotificationsController { restaurantId: page.restaurantId }
    readonly property var chosen: alerts.chosen
    readonly property var preview: alerts.preview
    readonly property bool hasPreview: preview.title !== undefined
    title: "Notifications"

    Column {
        width: parent.width
        visible: page.alerts.ready
        InfoBar {
            width: parent.width
            message: page.alerts.available ? "On this PC, notifications appear while Tillora is running (in the tray counts). Nothing arrives while it is closed."
                                           : "Notifications come on the Android app. Sign in on your phone to get them."
        }
        WinSettingsSection { visible: page.alerts.isKitchen; text: "New KOTs" }
        WinSettingsGroup {
            visible: page.alerts.isKitchen
            WinToggleTile {
                title: "Tell me about new KOTs"
                subtitle: "This screen buzzes when a KOT comes in, while Tillora is running on this PC."
                value: page.chosen.kot
                onChanged: value => page.alerts.set("kot", value)
            }
        }
        WinSettingsSection { visible: !page.alerts.isKitchen; text: "Food ready" }
        WinSettingsGroup {
            visible: !page.alerts.isKitchen
            Repeater {
                model: page.alerts.foodChoices
                WinSettingTile {
                    id: choice
                    required property var modelData
                    title: modelData.text
                    subtitle: modelData.help
                    compact: true
                    clickable: true
                    onClicked: page.alerts.set("food", modelData.value)
                    trailing: RadioButton {
                        chosen: page.chosen.food === choice.modelData.value
                        focusPolicy: Qt.NoFocus
                        Accessible.name: choice.title
                        onClicked: page.alerts.set("food", choice.modelData.value)
                    }
                }
            }
        }
        WinNote {
            visible: !page.alerts.isKitchen
            text: "When the kitchen marks food ready to serve, while Tillora is running on this PC."
        }
        Column {
            width: parent.width
            visible: page.alerts.isOwner
            WinSettingsSection { text: "For the owner" }
            WinSettingsGroup {
                WinToggleTile {
                    enabled: page.alerts.available
                    title: "Summary and reminders"
                    subtitle: value ? `For ${page.alerts.restaurantName}` : "Both off on this PC"
                    value: page.chosen.on
                    onChanged: value => page.alerts.set("on", value)
                }
                WinToggleTile {
                    enabled: page.alerts.available && page.chosen.on
                    title: "Send me the daily summary"
                    subtitle: "Today's sales, bills, best seller, unpaid bills and low stock. Only on days with sales."
                    value: page.chosen.daily
                    onChanged: value => page.alerts.set("daily", value)
                }
                WinSettingTile {
                    visible: page.chosen.on && page.chosen.daily
                    compact: true
                    labels: true
                    title: "Time"
                    trailing: TimeField {
                        enabled: page.alerts.available
                        label: "Time"
                        value: page.chosen.dailyAt
                        onChanged: minutes => page.alerts.set("dailyAt", minutes)
                    }
                }
                WinToggleTile {
                    enabled: page.alerts.available && page.chosen.on
                    title: "Remind me to check in"
                    subtitle: "If you don't open Tillora for 2, 4 or 7 days: last week's sales or unpaid bills. Opening the app moves them back."
                    value: page.chosen.reminders
                    onChanged: value => page.alerts.set("reminders", value)
                }
            }
            WinSettingsSection { visible: page.hasPreview; text: "Preview" }
            NotificationPreview {
                visible: page.hasPreview
                notice: page.preview
            }
            Item {
                width: 1
                height: Space.small
                visible: test.visible
            }
            Button {
                id: test
                visible: page.hasPreview && page.alerts.available
                text: "Send a test notification"
                onClicked: page.alerts.sendTest()
            }
            WinNote {
                visible: page.hasPreview
                text: "Written from this PC's bills right now."
            }
            WinNote {
                text: "The summary and reminders are made on this PC from its own data; nothing is sent to a server. Figures are as of the last time the app synced."
            }
        }
    }
}
