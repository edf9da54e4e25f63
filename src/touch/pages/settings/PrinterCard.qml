pragma ComponentBehavior: Bound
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
            Label { id: name; anchors.verticalCenter: parent.verticalCenter; width: (test.visible ? test.x : more.x) - Space.small; wrapMode: Text.Wrap; maximumLineCount: 2; text: card.printer.name; font: Type.strong }
            TestTag {
                id: test
                anchors { right: more.left; verticalCenter: parent.verticalCenter }
                testing: card.printer.testing
                tested: card.printer.tested
            }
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
        Pressable {
            width: parent.width
            implicitHeight: Math.max(Size.target, kitchen.height + 12)
            visible: card.printer.stations !== ""
            enabled: card.controller.choosesStations
            text: `Stations of ${card.printer.name}`
            Accessible.description: card.printer.kots.join(", ")
            onClicked: card.controller.chooseStations(card.printer.id)
            Column {
                id: kitchen
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width
                spacing: Space.tiny
                Caption { text: "Prints KOTs for" }
                Caption { visible: card.printer.kots.length === 0; text: card.controller.choosesStations ? "No stations. Tap to choose." : "No stations" }
                Flow {
                    width: parent.width
                    spacing: Space.tiny
                    Repeater {
                        model: card.printer.kots
                        Tag { required property string modelData; text: modelData; font: Type.small; margin: 4; maximumWidth: kitchen.width }
                    }
                }
                Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.printer.rest; color: card.printer.kots.length > 0 ? Colors.muted : Colors.warning }
            }
        }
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
