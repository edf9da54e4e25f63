pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The printers of this device: one for bills, any number for the kitchen.
Page {
    id: page
    required property string restaurantId
    readonly property PrintersController controller: PrintersController {
        restaurantId: page.restaurantId
        isShown: page.visible
    }
    readonly property KotRoutingController routing: KotRoutingController { restaurantId: page.restaurantId }
    property int tab: 0
    title: "Printers"
    tinted: true
    SegmentedTabs {
        id: strip
        x: Fit.margin(parent.width)
        y: Space.medium
        width: parent.width - 2 * x
        visible: page.controller.ready
        plain: true
        options: [{value: 0, text: "Printers"}, {value: 1, text: "Where KOTs go"}]
        selected: page.tab
        onChanged: tab => page.tab = tab
    }
    ScrollPane {
        anchors { top: strip.bottom; left: parent.left; right: parent.right; bottom: parent.bottom }
        clip: true
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.page
        spacing: Space.medium
        visible: page.controller.ready && page.tab === 1
        KotRoutes {
            routing: page.routing
            onPrinterWanted: page.controller.addKotPrinter()
        }
    }
    ScrollPane {
        anchors { top: strip.bottom; left: parent.left; right: parent.right; bottom: parent.bottom }
        clip: true
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.page
        spacing: Space.medium
        visible: page.controller.ready && page.tab === 0
        SectionRule { text: "Bill printer" }
        Repeater {
            model: page.controller.billPrinters
            PrinterCard { controller: page.controller }
        }
        AddPrinter {
            visible: page.controller.billPrinter === ""
            text: "Add bill printer"
            help: "Customer bills and day close reports"
            onClicked: page.controller.addBillPrinter()
        }
        Box {
            visible: page.controller.choosesUpi && page.controller.upiAccounts.length > 0
            PickRow {
                text: "Payment QR on bills"
                options: page.controller.upiAccounts
                selected: page.controller.upiAccount
                onChanged: value => page.controller.payInto(value)
            }
        }
        SectionRule { text: "KOT printers" }
        Notice {
            visible: text !== ""
            iconName: Icons.warning
            text: page.controller.warning
            leads: true                      // to where it is mended
            onClicked: page.tab = 1
        }
        Repeater {
            model: page.controller.kotPrinters
            PrinterCard { controller: page.controller }
        }
        AddPrinter {
            text: page.controller.hasKotPrinter ? "Add another KOT printer" : "Add KOT printer"
            help: "Kitchen tickets for the stations you choose"
            onClicked: page.controller.addKotPrinter()
        }
        MasterKot {
            routing: page.routing
            onEditWanted: printer => page.controller.edit(printer)
            onRemoveWanted: printer => page.controller.remove(printer)
        }
        SectionRule { visible: page.controller.hasStationsPage; text: "Other devices" }
        Box {
            visible: page.controller.hasStationsPage
            Entry {
                iconName: Icons.printStation
                text: "Print stations"
                detail: page.controller.stations
                ruled: false
                onClicked: Navigation.push("PrintStationsPage", {restaurantId: page.restaurantId})
            }
        }
    }
}
