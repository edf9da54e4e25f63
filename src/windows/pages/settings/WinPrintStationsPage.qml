pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Devices that print what others send them: whether this PC is one, and all of them.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property PrintStationsController controller: PrintStationsController { restaurantId: page.restaurantId }
    title: "Print stations"

    ProgressRing {
        visible: !page.controller.ready
    }
    Column {
        width: parent.width
        visible: page.controller.ready
        WinSettingsSection { above: 0; text: "This device" }
        WinSettingsGroup {
            WinToggleTile {
                icon.name: Icons.printStation
                title: "Print for other devices"
                subtitle: page.controller.summary
                value: page.controller.isStation
                onChanged: on => page.controller.turn(on)
            }
            WinSettingTile {
                visible: page.controller.isStation
                nested: true
                compact: true
                labels: true
                title: "Name other devices see"
                trailing: TextField {
                    width: 280
                    label: "Name other devices see"
                    placeholderText: "Counter PC, Kitchen tablet…"
                    text: page.controller.name
                    onTextEdited: page.controller.rename(text)
                }
            }
            WinToggleTile {
                visible: page.controller.isStation
                enabled: page.controller.canBills
                nested: true
                compact: true
                title: "Print bills"
                subtitle: page.controller.billsHelp
                value: page.controller.bills
                onChanged: on => page.controller.setBills(on)
            }
            WinSettingTile {
                visible: page.controller.isStation
                nested: true
                compact: true
                title: "Print KOTs for"
                trailing: WinSegmented {
                    segments: page.controller.kotModes
                    selected: page.controller.kots
                    onChanged: mode => page.controller.setKots(mode)
                }
                below: [
                    Flow {
                        width: parent?.width ?? 0
                        visible: page.controller.choosesKitchen
                        spacing: Space.page
                        Repeater {
                            model: page.controller.kitchen
                            CheckBox {
                                required property var modelData
                                text: modelData.text
                                value: page.controller.chosen.includes(modelData.value)
                                onChanged: on => page.controller.choose(modelData.value, on)
                            }
                        }
                    },
                    Caption {
                        width: parent?.width ?? 0
                        visible: text !== ""
                        topPadding: Space.tiny
                        wrapMode: Text.Wrap
                        text: page.controller.missing
                        color: WinPalette.warningInk
                    }
                ]
            }
        }
        Item {
            width: 1
            height: Space.small
            visible: page.controller.isStation
        }
        InfoBar {
            width: parent.width
            visible: page.controller.isStation
            tone: page.controller.fails ? Tint.Danger : Tint.Success
            message: page.controller.status
        }
        WinNote { text: "A print station prints bills and KOTs that other devices send it: a waiter on mobile data, a phone with no printer, or a till whose printer is out of reach. Jobs reach it over the Wi-Fi at once, and through the internet from devices not on the Wi-Fi." }

        WinSettingsSection { text: "Print stations in this restaurant" }
        WinSettingsGroup {
            visible: page.controller.stations.length > 0
            Repeater {
                model: page.controller.stations
                WinSettingTile {
                    id: station
                    required property var modelData
                    compact: true
                    icon.name: Icons.printer
                    title: modelData.name
                    subtitle: modelData.detail
                    trailing: Button {
                        visible: station.modelData.removable
                        text: "Remove"
                        Accessible.name: `Remove ${station.modelData.name}`
                        onClicked: page.controller.remove(station.modelData.id)
                    }
                }
            }
        }
        WinNote { text: page.controller.note }

        Item {
            width: 1
            height: Space.large
            visible: page.controller.targets.length > 0
        }
        WinSettingsGroup {
            visible: page.controller.targets.length > 0
            WinSettingTile {
                icon.name: Icons.receipt
                title: "Send this device’s bills to"
                subtitle: "When this device has no bill printer, or it cannot be reached. Also picks the station when two take the same kitchen station."
                labels: true
                trailing: Select {
                    width: 280
                    label: "Send this device’s bills to"
                    model: page.controller.targets
                    value: page.controller.target
                    onChanged: target => page.controller.sendTo(target)
                }
            }
        }
    }
}
