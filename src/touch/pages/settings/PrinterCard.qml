import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One printer: how it is reached, what it prints, and what is wrong with it.
Rectangle {
    id: card
    required property var printer            // PrinterRow
    required property PrintersController controller
    width: parent?.width ?? 0
    height: words.height + actions.height + 26
    radius: 8
    color: Colors.raised
    border.color: Colors.line
    Rectangle {
        x: Space.large
        y: Space.large
        width: 40
        height: 40
        radius: Size.radius
        color: Colors.brandSoft
        Icon { anchors.centerIn: parent; name: card.printer.icon; color: Colors.brandInk }
    }
    Column {
        id: words
        x: 68
        y: 14
        width: parent.width - x - Space.medium
        spacing: Space.tiny
        Item {
            width: parent.width
            height: Math.max(Size.target, name.height)
            Label { id: name; anchors.verticalCenter: parent.verticalCenter; width: more.x - Space.small; wrapMode: Text.Wrap; maximumLineCount: 2; text: card.printer.name; font: Type.strong }
            IconButton {
                id: more
                anchors.right: parent.right
                icon.name: Icons.more
                text: `More for ${card.printer.name}`
                onClicked: menu.open()
                Menu {
                    id: menu
                    options: [{value: "edit", text: "Edit printer", icon: Icons.edit}, {value: "remove", text: "Remove", icon: Icons.bin, danger: true}]
                    onPicked: value => value === "edit" ? card.controller.edit(card.printer.id) : card.controller.remove(card.printer.id)
                }
            }
        }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(card.printer.details).replace("Auto-cut", "Auto\u2011cut"); Accessible.name: card.printer.details }
        Remark { iconName: Icons.kitchen; text: card.printer.stations; ink: Colors.inkSoft }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.printer.note; color: Colors.warning }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.printer.problem; color: Colors.danger }
    }
    Divider { anchors.bottom: actions.top }
    Row {
        id: actions
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 1 }
        TextButton {
            width: parent.width / 2
            enabled: !card.printer.testing
            icon.name: Icons.printer
            text: card.printer.testing ? "Printing…" : "Test print"
            onClicked: card.controller.test(card.printer.id)
        }
        TextButton {
            width: parent.width / 2
            icon.name: Icons.edit
            text: "Edit"
            onClicked: card.controller.edit(card.printer.id)
        }
    }
}
