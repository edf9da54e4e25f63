pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The whole order on one ticket: whether there is one, and where it prints.
Column {
    id: part
    required property KotRoutingController routing
    readonly property var master: routing.master
    readonly property bool isOn: master.id !== undefined
    signal editWanted(string printerId)
    signal removeWanted(string printerId)
    width: parent?.width ?? 0
    spacing: Space.medium

    function choose(): void {
        Routes.ask("PrinterSheet", {title: "Master KOT", subtitle: "Choose the printer it prints on. On a printer that also takes some stations' KOTs, it prints in their place.",
                                    options: routing.masterChoices, selected: master.id ?? ""}, printer => routing.setMaster(printer))
    }

    SectionRule { text: "Master KOT" }
    AddPrinter {
        visible: !part.isOn
        text: "Set up Master KOT"
        help: "The whole order on one ticket, each station's items under its name. For the pass or the counter."
        onClicked: part.choose()
    }
    Box {
        visible: part.isOn
        Entry {
            iconName: Icons.receipt
            text: `Prints on ${part.master.name ?? ""}`
            detail: part.master.detail ?? ""
            leads: false
            ruled: false
            onClicked: part.choose()
            TestTag { anchors.verticalCenter: parent.verticalCenter; testing: part.routing.testing; tested: part.routing.tested }
            IconButton {
                icon.name: Icons.more
                text: "More for Master KOT"
                onClicked: menu.open()
                Menu {
                    id: menu
                    readonly property var own: [{value: "edit", text: "Edit printer", icon: Icons.edit}, {value: "remove", text: "Remove printer", icon: Icons.bin, danger: true}]
                    readonly property var off: ({value: "off", text: "Turn off Master KOT", icon: Icons.close})
                    options: part.master.own ? [own[0], off, own[1]] : [off]
                    onPicked: value => value === "edit" ? part.editWanted(part.master.id) : value === "remove" ? part.removeWanted(part.master.id) : part.routing.setMaster("")
                }
            }
        }
        SwitchRow {
            text: "Print for every KOT"
            help: value ? "Also when a KOT has items for one station only" : "Off: only when a KOT has items for two or more stations"
            value: part.master.always ?? false
            onChanged: always => part.routing.setAlways(always)
        }
        Row {
            width: parent.width
            TextButton {
                width: parent.width / 2
                enabled: !part.routing.testing
                icon.name: Icons.printer
                text: part.routing.testing ? "Printing…" : "Test print"
                onClicked: part.routing.testMaster()
            }
            TextButton {
                width: parent.width / 2
                icon.name: Icons.edit
                text: "Change printer"
                onClicked: part.choose()
            }
        }
    }
    Box {
        visible: part.routing.unused.length > 0
        Repeater {
            model: part.routing.unused
            Entry {
                id: printer
                required property var modelData
                iconName: Icons.printer
                text: modelData.name
                detail: modelData.note
                leads: false
                ruled: false
                onClicked: part.editWanted(modelData.id)
                IconButton { icon.name: Icons.bin; text: `Remove ${printer.modelData.name}`; onClicked: part.removeWanted(printer.modelData.id) }
            }
        }
    }
}
