pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Devices that print for others. This one first, since it is in the hand.
Page {
    id: page
    required property string restaurantId
    property PrintStationsController controller: PrintStationsController { restaurantId: page.restaurantId }
    title: "Print stations"
    tinted: true
    ScrollPane {
        anchors.fill: parent
        visible: page.controller.ready
        above: 10
        below: Space.large
        spacing: 10
        SettingsCard {
            title: "This device"
            help: "A print station prints bills and KOTs that other devices send it: a waiter on mobile data, a phone with no printer, or a till whose printer is out of reach. Jobs reach it over the Wi-Fi at once, and through the internet from devices not on the Wi-Fi."
            Box {
                SwitchRow {
                    text: "Print for other devices"
                    help: page.controller.summary
                    value: page.controller.isStation
                    onChanged: on => page.controller.turn(on)
                }
            }
            StateCard {
                visible: page.controller.isStation
                iconName: page.controller.fails ? Icons.error : Icons.ready
                text: page.controller.status
                tone: page.controller.fails ? Tint.Danger : Tint.Success
            }
            FormText {
                visible: page.controller.isStation
                label: "Name other devices see"
                placeholderText: "Counter PC, Kitchen tablet…"
                text: page.controller.name
                onChanged: name => page.controller.rename(name)
            }
            Box {
                visible: page.controller.isStation
                SwitchRow {
                    enabled: page.controller.canBills
                    text: "Print bills"
                    help: page.controller.billsHelp
                    value: page.controller.bills
                    onChanged: on => page.controller.setBills(on)
                }
            }
            FormField {
                visible: page.controller.isStation
                label: "Print KOTs for"
                Column {
                    width: parent.width
                    spacing: Space.small
                    SegmentedTabs {
                        width: parent.width
                        options: page.controller.kotModes
                        selected: page.controller.kots
                        onChanged: mode => page.controller.setKots(mode)
                    }
                    ChipSet {
                        visible: page.controller.choosesKitchen
                        options: page.controller.kitchen
                        selected: page.controller.chosen
                        onChanged: values => options.forEach(station => {
                            if (selected.includes(station.value) !== values.includes(station.value))
                                page.controller.choose(station.value, values.includes(station.value))
                        })
                    }
                    Notice {
                        visible: text !== ""
                        iconName: Icons.warning
                        text: page.controller.missing
                    }
                }
            }
        }
        SettingsCard {
            title: "Print stations in this restaurant"
            help: page.controller.note
            Box {
                visible: page.controller.stations.length > 0
                Repeater {
                    model: page.controller.stations
                    Entry {
                        id: station
                        required property var modelData
                        iconName: Icons.printStation
                        text: modelData.name
                        detail: modelData.detail
                        leads: false
                        ruled: false
                        IconButton {
                            visible: station.modelData.removable
                            icon.name: Icons.close
                            icon.width: 18
                            ink: Colors.muted
                            text: `Remove ${station.modelData.name}`
                            onClicked: page.controller.remove(station.modelData.id)
                        }
                    }
                }
            }
        }
        SettingsCard {
            visible: page.controller.targets.length > 0
            title: "Send this device’s bills to"
            help: "When this device has no bill printer, or it cannot be reached. Also picks the station when two take the same kitchen station."
            OptionBox {
                options: page.controller.targets
                selected: page.controller.target
                onChanged: target => page.controller.sendTo(target)
            }
        }
    }
}
