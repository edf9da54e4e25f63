pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What this device tells of, and for the owner tonight's summary as it will read.
Page {
    id: page
    required property string restaurantId
    property NotificationsController notices: NotificationsController { restaurantId: page.restaurantId }
    readonly property var chosen: notices.chosen
    readonly property var preview: notices.preview
    title: "Notifications"
    tinted: true

    ScrollPane {
        anchors.fill: parent
        visible: page.notices.ready
        above: Space.large
        below: Space.large
        spacing: 10
        Notice {
            x: Fit.margin(parent.width, 720, Space.large)
            width: parent.width - 2 * x
            visible: !page.notices.available || page.notices.refused
            iconName: Icons.notifications
            text: page.notices.refused ? "Notifications are off for Tillora on this phone, so nothing below will arrive."
                                       : "Notifications come on the Android app. Sign in on your phone to get them."
        }
        Button {
            x: Fit.margin(parent.width, 720, Space.large)
            visible: page.notices.refused
            text: "Turn on"
            onClicked: page.notices.allow()
        }
        SettingsCard {
            visible: page.notices.isKitchen
            title: "New KOTs"
            help: "This screen buzzes when a KOT comes in, even when Tillora is closed."
            Box {
                enabled: page.notices.available
                SwitchRow {
                    text: "Tell me about new KOTs"
                    value: page.chosen.kot
                    onChanged: value => page.notices.set("kot", value)
                }
            }
        }
        SettingsCard {
            visible: !page.notices.isKitchen
            title: "Food ready"
            help: "When the kitchen marks food ready to serve, even when Tillora is closed."
            OptionBox {
                enabled: page.notices.available
                opacity: enabled ? 1 : 0.5
                options: page.notices.foodChoices
                selected: page.chosen.food
                onChanged: value => page.notices.set("food", value)
            }
        }
        SettingsCard {
            visible: page.notices.canBill && !page.notices.isKitchen
            title: "Website delivery orders"
            help: "When a guest orders delivery from your website, even when Tillora is closed."
            Box {
                enabled: page.notices.available
                SwitchRow {
                    text: "Tell me about website orders"
                    value: page.chosen.web
                    onChanged: value => page.notices.set("web", value)
                }
            }
        }
        SettingsCard {
            visible: page.notices.isOwner
            title: "Daily summary and reminders"
            Box {
                enabled: page.notices.available
                SwitchRow {
                    text: "Summary and reminders"
                    help: value ? `For ${page.notices.restaurantName}` : "Both off on this phone"
                    value: page.chosen.on
                    onChanged: value => page.notices.set("on", value)
                }
                SwitchRow {
                    enabled: page.chosen.on
                    text: "Send me the daily summary"
                    help: "Today's sales, bills, best seller, unpaid bills and low stock. Only on days with sales."
                    value: page.chosen.daily
                    onChanged: value => page.notices.set("daily", value)
                }
                TimeRow {
                    opacity: enabled ? 1 : 0.5
                    visible: page.chosen.on && page.chosen.daily
                    text: "Time"
                    minutes: page.chosen.dailyAt
                    onChanged: minutes => page.notices.set("dailyAt", minutes)
                }
                SwitchRow {
                    enabled: page.chosen.on
                    text: "Remind me to check in"
                    help: "If you don't open Tillora for 2, 4 or 7 days: last week's sales or unpaid bills. Opening the app moves them back."
                    value: page.chosen.reminders
                    onChanged: value => page.notices.set("reminders", value)
                }
            }
        }
        SettingsCard {
            visible: page.notices.isOwner && page.preview.title !== undefined
            title: "Preview"
            help: "Written from this phone's bills right now."
            NotificationPreview {
                width: parent.width
                notice: page.preview
            }
        }
        Caption {
            x: Fit.margin(parent.width, 720, Space.large)
            width: parent.width - 2 * x
            visible: page.notices.isOwner
            wrapMode: Text.Wrap
            text: "The summary and reminders are made on this phone from its own data; nothing is sent to a server. Figures are as of the last time the app synced."
        }
    }
}
