pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What is plugged in beside the printers. Each change holds at once, and what can be tried is tried here.
Page {
    id: page
    required property string restaurantId
    property HardwareController devices: HardwareController { restaurantId: page.restaurantId }
    readonly property var chosen: devices.chosen
    title: "Hardware"
    tinted: true
    ScrollPane {
        anchors.fill: parent
        visible: page.devices.ready
        above: 10
        below: Space.large
        spacing: 10
        SettingsCard {
            id: drawer
            readonly property bool isThere: page.devices.canDrawer && page.devices.pin > 0
            title: "Cash drawer"
            help: "A cash drawer plugs into the bill printer's drawer port (the phone-style socket marked DK or Cash drawer). The printer opens it."
            Label {
                width: parent.width
                visible: !page.devices.canDrawer
                wrapMode: Text.Wrap
                text: page.devices.billPrinter === "" ? "Add a bill printer first: the drawer is opened through it." : "This bill printer cannot open a cash drawer."
            }
            Button {
                width: parent.width
                visible: page.devices.billPrinter === ""
                text: "Printers"
                onClicked: Navigation.push("PrintersPage", {restaurantId: page.restaurantId})
            }
            Box {
                visible: page.devices.canDrawer
                SwitchRow {
                    text: "Cash drawer on the bill printer"
                    help: page.devices.billPrinter
                    value: drawer.isThere
                    onChanged: on => page.devices.setDrawer(on)
                }
            }
            OptionBox {
                visible: drawer.isThere
                options: page.devices.openings
                selected: page.devices.opens
                onChanged: value => page.devices.setOpens(value)
            }
            FormField {
                visible: drawer.isThere
                label: "Drawer pin"
                help: "Most drawers use pin 2. If it does not open, try pin 5."
                SegmentedTabs {
                    width: parent.width
                    options: [{value: 2, text: "Pin 2"}, {value: 5, text: "Pin 5"}]
                    selected: page.devices.pin
                    onChanged: pin => page.devices.setPin(pin)
                }
            }
            Button {
                width: parent.width
                visible: drawer.isThere
                text: "Open drawer now"
                onClicked: page.devices.openDrawer()
            }
        }
        SettingsCard {
            title: "Barcode scanner"
            help: "USB and Bluetooth scanners work like a keyboard: plug one in and scan on the bill screen. Put each item's barcode on the dish in Menu."
            Box {
                SwitchRow {
                    text: "Add dishes by scanning"
                    value: page.chosen.scanner
                    onChanged: on => page.devices.set("scanner", on)
                }
                SwitchRow {
                    text: "Read weighing-scale labels"
                    help: "Labels from a label-printing scale add the dish with its weight. Set the item code (PLU) on dishes sold by weight."
                    value: page.chosen.labels
                    onChanged: on => page.devices.set("labels", on)
                }
            }
            FormField {
                visible: page.chosen.labels
                label: "The scale's barcode has"
                SegmentedTabs {
                    width: parent.width
                    options: page.devices.layoutKinds
                    selected: page.devices.layoutKind
                    onChanged: kind => page.devices.pickLayout(kind)
                }
            }
            FormText {
                visible: page.chosen.labels
                label: "Label layout"
                placeholderText: "2?CCCCCWWWWWX"
                help: "One letter a digit: 2 = the flag, C = item code, W = weight in grams, P = price in paise, X = check digit, ? = ignore."
                validator: TextRule { characters: "0-9CWPX?"; capitals: true; most: 20 }
                error: page.devices.layoutProblem
                text: page.devices.layout
                onChanged: text => page.devices.setLayout(text)
            }
            FormText {
                label: "Try a code"
                placeholderText: "Scan or type a barcode here"
                help: page.devices.codeResult
                text: page.devices.code
                onChanged: text => page.devices.code = text
            }
        }
        SettingsCard {
            title: "Weighing scale"
            help: "A scale wired to this device (RS-232 or USB serial cable). Its weight fills the quantity when you add a dish sold by weight."
            Box {
                PickRow {
                    text: "Port"
                    options: page.devices.ports
                    selected: page.chosen.port
                    onChanged: port => page.devices.set("port", port)
                }
                PickRow {
                    visible: page.chosen.port !== ""
                    text: "Baud rate"
                    options: page.devices.bauds
                    selected: page.chosen.baud
                    onChanged: baud => page.devices.set("baud", baud)
                }
                PickRow {
                    visible: page.chosen.port !== ""
                    text: "The scale"
                    options: page.devices.requests
                    selected: page.chosen.request
                    onChanged: request => page.devices.set("request", request)
                }
            }
            Caption {
                width: parent.width
                visible: page.devices.noPorts
                wrapMode: Text.Wrap
                text: "No serial ports found. Plug in the scale's cable, then look again."
            }
            Label {
                width: parent.width
                visible: page.chosen.port !== ""
                wrapMode: Text.Wrap
                text: page.devices.scaleText
                font: page.devices.scaleFails ? Type.body : Type.figure
                color: page.devices.scaleFails ? Colors.danger : Colors.ink
            }
            Button {
                width: parent.width
                text: "Look for ports again"
                onClicked: page.devices.findPorts()
            }
        }
        SettingsCard {
            title: "Customer display"
            help: "A second screen facing the customer. It shows the bill as it is made, the UPI QR to pay, and the change. With one screen it waits in the task bar."
            Box {
                SwitchRow {
                    text: "Customer display"
                    value: page.chosen.display
                    onChanged: on => page.devices.set("display", on)
                }
                SwitchRow {
                    visible: page.chosen.display
                    text: "UPI QR to pay"
                    help: "When a UPI account with a UPI ID is picked"
                    value: page.chosen.qr
                    onChanged: on => page.devices.set("qr", on)
                }
            }
            FormText {
                visible: page.chosen.display
                label: "Welcome line"
                placeholderText: "Welcome"
                maximumLength: 80
                text: page.chosen.welcome
                onChanged: text => page.devices.set("welcome", text)
            }
            Label {
                width: parent.width
                visible: page.chosen.display
                wrapMode: Text.Wrap
                text: page.devices.displayStatus
                color: page.devices.displayFails ? Colors.danger : Colors.muted
            }
            Button {
                width: parent.width
                visible: page.chosen.display && page.devices.canReopen
                text: "Open again"
                onClicked: page.devices.reopenDisplay()
            }
        }
    }
}
