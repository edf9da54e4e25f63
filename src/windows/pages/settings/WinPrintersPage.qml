pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The printers of this device: one for bills, any number for the kitchen.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property PrintersController controller: PrintersController {
        restaurantId: page.restaurantId
        isShown: page.visible
    }
    readonly property string billHelp: "Customer bills and day close reports"
    readonly property string kotHelp: "Kitchen tickets for the stations you choose"
    title: "Printers"
    actions: Button {
        id: add
        icon.name: Icons.add
        text: "Add printer"
        onClicked: kinds.popup(add, 0, height + Space.tiny)
        Menu {
            id: kinds
            AddPrinterEntry {
                text: "Bill printer"
                help: page.controller.billPrinter === "" ? page.billHelp : `Already added: ${page.controller.billPrinter}. Click to edit it.`
                onTriggered: page.controller.addBillPrinter()
            }
            AddPrinterEntry {
                text: "KOT printer"
                help: page.kotHelp
                onTriggered: page.controller.addKotPrinter()
            }
        }
    }

    Item {
        width: parent.width
        height: warning.height + Space.medium
        visible: warning.message !== ""
        InfoBar {
            id: warning
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            tone: Tint.Warning
            message: page.controller.warning
        }
    }
    Column {
        width: parent.width
        visible: page.controller.ready
        WinSettingsSection { text: "Bill printer" }
        WinSettingsGroup {
            Repeater {
                model: page.controller.billPrinters
                PrinterTile { controller: page.controller }
            }
            WinSettingTile {
                visible: page.controller.billPrinter === ""
                icon.name: Icons.add
                title: "Add bill printer"
                subtitle: page.billHelp
                clickable: true
                onClicked: page.controller.addBillPrinter()
            }
            WinSettingTile {
                visible: page.controller.choosesUpi
                icon.name: Icons.qr
                title: "Payment QR on bills"
                subtitle: account.visible ? "" : "UPI payment QR on bills: add your UPI ID in Billing settings → Bill Receipt"
                labels: true
                trailing: Select {
                    id: account
                    width: visible ? 280 : 0
                    visible: page.controller.upiAccounts.length > 0
                    label: "Payment QR on bills"
                    model: page.controller.upiAccounts
                    value: page.controller.upiAccount
                    onChanged: value => page.controller.payInto(value)
                }
            }
        }
        WinSettingsSection { text: "KOT printers" }
        WinSettingsGroup {
            Repeater {
                model: page.controller.kotPrinters
                PrinterTile { controller: page.controller }
            }
            WinSettingTile {
                icon.name: Icons.add
                title: page.controller.hasKotPrinter ? "Add another KOT printer" : "Add KOT printer"
                subtitle: page.kotHelp
                clickable: true
                onClicked: page.controller.addKotPrinter()
            }
        }
        WinNote { text: "USB and Bluetooth thermal printers work once installed on this PC (driver or Generic Text-Only)." }
        WinSettingsSection {
            visible: page.controller.hasStationsPage
            text: "Print station"
        }
        WinSettingsGroup {
            visible: page.controller.hasStationsPage
            WinSettingTile {
                icon.name: Icons.printStation
                title: "Print stations"
                subtitle: page.controller.stations
                clickable: true
                onClicked: WinShellScope.controller.openSetting("printstations")
            }
        }
    }
}
