import QtQuick
import Tillora.Kit
import Tillora.Windows

// One printer: what it prints, what is wrong with it, and a test print. A click opens its settings.
WinSettingTile {
    id: tile
    required property var printer        // a PrinterRow
    required property PrintersController controller
    title: printer.name
    subtitle: printer.details
    icon.name: printer.icon
    clickable: true
    onClicked: controller.edit(printer.id)
    trailing: [
        Item {
            width: 16
            height: Space.control
            ProgressRing {
                anchors.centerIn: parent
                size: 16
                visible: tile.printer.testing
            }
        },
        Button {
            enabled: !tile.printer.testing
            text: "Test print"
            onClicked: tile.controller.test(tile.printer.id)
        },
        IconButton {
            id: more
            icon.name: Icons.more
            text: "Printer options"
            onClicked: menu.popup(more, 0, height + Space.tiny)
        }
    ]
    below: [
        WinIconLabel {
            width: Math.min(implicitWidth, parent?.width ?? 0)
            visible: label !== ""
            icon: Icons.kitchen
            label: tile.printer.stations
        },
        Caption {
            width: parent?.width ?? 0
            visible: text !== ""
            wrapMode: Text.Wrap
            text: tile.printer.note
        },
        Caption {
            width: parent?.width ?? 0
            visible: text !== ""
            topPadding: tile.printer.stations === "" ? 0 : Space.tiny
            wrapMode: Text.Wrap
            text: tile.printer.problem
            color: WinPalette.dangerInk
        }
    ]
    Menu {
        id: menu
        MenuItem {
            enabled: !tile.printer.testing
            icon.name: Icons.printer
            text: "Test print"
            onTriggered: tile.controller.test(tile.printer.id)
        }
        MenuItem {
            icon.name: Icons.edit
            text: "Edit"
            onTriggered: tile.controller.edit(tile.printer.id)
        }
        MenuItem {
            danger: true
            icon.name: Icons.bin
            text: "Remove"
            onTriggered: tile.controller.remove(tile.printer.id)
        }
    }
}
