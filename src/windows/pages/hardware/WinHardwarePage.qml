pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The cash drawer, scanner, scale and customer display of this PC. Every change counts at once.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property HardwareController devices: HardwareController { restaurantId: page.restaurantId }
    readonly property var chosen: devices.chosen
    title: "Hardware"

    component NestedTile: WinSettingTile {
        nested: true
        compact: true
        labels: true
    }

    Column {
        width: parent.width
        visible: page.devices.ready
        WinSettingsSection { above: 0; text: "Cash drawer" }
        WinSettingsGroup {
            WinSettingTile {
                visible: page.devices.billPrinter === ""
                icon.name: Icons.cash
                title: "Add a bill printer first: the drawer is opened through it."
                trailing: Button {
                    text: "Printers"
                    onClicked: WinShellScope.controller.openSetting("printers")
                }
            }
            WinSettingTile {
                visible: page.devices.billPrinter !== "" && !page.devices.canDrawer
                icon.name: Icons.cash
                title: "This bill printer cannot open a cash drawer."
                subtitle: page.devices.billPrinter
            }
            WinToggleTile {
                visible: page.devices.canDrawer
                icon.name: Icons.cash
                title: "Cash drawer on the bill printer"
                subtitle: page.devices.billPrinter
                value: page.devices.pin > 0
                onChanged: on => page.devices.setDrawer(on)
            }
            NestedTile {
                visible: page.devices.canDrawer && page.devices.pin > 0
                title: "It opens"
                subtitle: page.devices.openings[page.devices.opens].help
                trailing: Select {
                    width: 220
                    label: "It opens"
                    model: page.devices.openings
                    value: page.devices.opens
                    onChanged: value => page.devices.setOpens(value)
                }
            }
            NestedTile {
                visible: page.devices.canDrawer && page.devices.pin > 0
                title: "Drawer pin"
                subtitle: "Most drawers use pin 2. If it does not open, try pin 5."
                trailing: [
                    WinSegmented {
                        anchors.verticalCenter: parent?.verticalCenter
                        segments: [{value: 2, text: "Pin 2"}, {value: 5, text: "Pin 5"}]
                        selected: page.devices.pin
                        onChanged: pin => page.devices.setPin(pin)
                    },
                    Button {
                        text: "Open drawer now"
                        onClicked: page.devices.openDrawer()
                    }
                ]
            }
        }
        WinNote { text: "A cash drawer plugs into the bill printer's drawer port (the phone-style socket marked DK or Cash drawer). The printer opens it." }

        WinSettingsSection { text: "Barcode scanner" }
        WinSettingsGroup {
            WinToggleTile {
                icon.name: Icons.barcode
                title: "Add dishes by scanning"
                subtitle: "USB and Bluetooth scanners work like a keyboard: plug one in and scan on the bill screen. Put each item's barcode on the dish on a phone or tablet."
                value: page.chosen.scanner
                onChanged: on => page.devices.set("scanner", on)
            }
            WinToggleTile {
                icon.name: Icons.offers
                title: "Read weighing-scale labels"
                subtitle: "Labels from a label-printing scale add the dish with its weight. Set the item code (PLU) of dishes sold by weight on a phone or tablet."
                value: page.chosen.labels
                onChanged: on => page.devices.set("labels", on)
            }
            NestedTile {
                visible: page.chosen.labels
                title: "The scale's barcode has"
                trailing: WinSegmented {
                    segments: page.devices.layoutKinds
                    selected: page.devices.layoutKind
                    onChanged: kind => page.devices.pickLayout(kind)
                }
            }
            NestedTile {
                visible: page.chosen.labels
                title: "Label layout"
                subtitle: "One letter a digit: 2 = the flag, C = item code, W = weight in grams, P = price in paise, X = check digit, ? = ignore."
                trailing: TextField {
                    width: 220
                    label: "Label layout"
                    placeholderText: "2?CCCCCWWWWWX"
                    validator: TextRule { characters: "0-9CWPX?"; capitals: true; most: 20 }
                    invalid: page.devices.layoutProblem !== ""
                    text: page.devices.layout
                    onTextEdited: page.devices.setLayout(text)
                }
                below: Caption {
                    width: parent?.width ?? 0
                    visible: text !== ""
                    wrapMode: Text.Wrap
                    text: page.devices.layoutProblem
                    color: WinPalette.danger
                    Accessible.role: Accessible.AlertMessage
                }
            }
            WinSettingTile {
                icon.name: Icons.search
                title: "Try a code"
                labels: true
                subtitle: page.devices.codeResult
                trailing: TextField {
                    width: 220
                    label: "Try a code"
                    placeholderText: "Scan or type a barcode here"
                    clearable: true
                    text: page.devices.code
                    onTextEdited: page.devices.code = text
                    onAccepted: selectAll()          // the next scan takes its place
                }
            }
        }

        WinSettingsSection { text: "Weighing scale" }
        WinSettingsGroup {
            WinSettingTile {
                icon.name: Icons.adjust
                title: "Port"
                labels: true
                subtitle: page.devices.noPorts ? "No serial ports found. Plug in the scale's cable, then look again."
                                               : "A scale wired to this PC (RS-232 or USB serial cable). Its weight fills the quantity when you add a dish sold by weight."
                trailing: [
                    IconButton {
                        icon.name: Icons.refresh
                        text: "Look for ports again"
                        onClicked: page.devices.findPorts()
                    },
                    Select {
                        width: 180
                        label: "Port"
                        model: page.devices.ports
                        value: page.chosen.port
                        onChanged: port => page.devices.set("port", port)
                    }
                ]
            }
            NestedTile {
                visible: page.chosen.port !== ""
                title: "Baud rate"
                trailing: Select {
                    width: 180
                    label: "Baud rate"
                    model: page.devices.bauds
                    value: page.chosen.baud
                    onChanged: baud => page.devices.set("baud", baud)
                }
            }
            NestedTile {
                visible: page.chosen.port !== ""
                title: "The scale"
                trailing: Select {
                    width: 180
                    label: "The scale"
                    model: page.devices.requests
                    value: page.chosen.request
                    onChanged: request => page.devices.set("request", request)
                }
            }
            NestedTile {
                visible: page.chosen.port !== ""
                title: "On the scale now"
                trailing: Label {
                    visible: !page.devices.scaleFails
                    text: page.devices.scaleText
                    font: Type.figure
                }
                below: Label {
                    width: parent?.width ?? 0
                    visible: page.devices.scaleFails
                    wrapMode: Text.Wrap
                    text: page.devices.scaleText
                    color: WinPalette.danger
                }
            }
        }

        WinSettingsSection { text: "Customer display" }
        WinSettingsGroup {
            WinToggleTile {
                icon.name: Icons.device
                title: "Customer display"
                subtitle: "A second screen facing the customer (a monitor on the PC's second display port). It shows the bill as it is made, the UPI QR to pay, and the change. With one screen it waits in the task bar."
                value: page.chosen.display
                onChanged: on => page.devices.set("display", on)
            }
            NestedTile {
                visible: page.chosen.display
                title: "On the display"
                subtitle: page.devices.displayFails ? "" : page.devices.displayStatus
                trailing: Button {
                    visible: page.devices.canReopen
                    text: "Open again"
                    onClicked: page.devices.reopenDisplay()
                }
                below: Label {
                    width: parent?.width ?? 0
                    visible: page.devices.displayFails
                    wrapMode: Text.Wrap
                    text: page.devices.displayStatus
                    color: WinPalette.danger
                }
            }
            NestedTile {
                visible: page.chosen.display
                title: "Welcome line"
                trailing: TextField {
                    width: 320
                    label: "Welcome line"
                    placeholderText: "Welcome"
                    maximumLength: 80
                    text: page.chosen.welcome
                    onTextEdited: page.devices.set("welcome", text)
                }
            }
            WinToggleTile {
                visible: page.chosen.display
                nested: true
                compact: true
                title: "UPI QR to pay"
                subtitle: "When a UPI account with a UPI ID is picked"
                value: page.chosen.qr
                onChanged: on => page.devices.set("qr", on)
            }
        }
    }
}
