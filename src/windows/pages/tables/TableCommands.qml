pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What can be done with a running table besides ordering and paying.
CommandBar {
    id: bar
    required property TableController order
    readonly property var all: Array.from(order.more)
    function has(command: string): bool { return all.some(entry => entry.value === command) }
    Command { icon.name: Icons.move; text: "Move"; hint: "Move table"; onClicked: bar.order.run("move") }
    Command { visible: bar.has("merge"); icon.name: Icons.merge; text: "Merge"; hint: "Merge tables"; onClicked: bar.order.run("merge") }
    Command { visible: bar.has("split"); icon.name: Icons.split; text: "Split bill"; onClicked: bar.order.run("split") }
    IconButton {
        id: more
        icon.name: Icons.more
        text: "More"
        onClicked: rest.openAt(more)
    }
    Menu {
        id: rest
        MenuItem { text: bar.order.note === "" ? "Add order note" : "Edit order note"; icon.name: Icons.note; onTriggered: bar.order.run("note") }
        MenuItem {
            visible: bar.has("customer")
            height: visible ? implicitHeight : 0
            text: bar.order.customer === "" ? "Add customer" : "Change customer"
            icon.name: Icons.customer
            onTriggered: bar.order.run("customer")
        }
        MenuItem { visible: bar.has("unmerge"); height: visible ? implicitHeight : 0; text: "Unmerge a table"; icon.name: Icons.tables; onTriggered: bar.order.run("unmerge") }
        MenuLine {}
        MenuItem { text: "Cancel order"; icon.name: Icons.unavailable; danger: true; onTriggered: bar.order.run("cancel") }
    }
}
