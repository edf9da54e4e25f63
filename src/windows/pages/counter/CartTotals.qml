pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Below the lines: what can be added to the bill, and how its total comes about.
Item {
    id: totals
    required property CartPane cart
    readonly property var options: cart.options
    implicitHeight: all.visible ? all.height + Space.large : 0
    Column {
        id: all
        x: Space.large
        y: Space.medium
        width: parent.width - 2 * Space.large
        visible: totals.options.hasOptions
        spacing: Space.medium
        Row {
            width: parent.width
            visible: totals.options.note !== ""
            spacing: Space.small
            Icon {
                y: 2
                name: Icons.note
                color: WinPalette.textSecondary
            }
            LinkButton {
                id: note
                width: Math.min(implicitWidth, parent.width - 56)
                lines: 2
                text: `Note: ${totals.options.note}`
                onClicked: totals.cart.editNote()
            }
            IconButton {
                width: 24
                height: 20
                icon.name: Icons.close
                icon.width: 12
                text: "Remove note"
                onClicked: totals.cart.removeNote()
            }
        }
        Flow {
            width: parent.width
            spacing: 6
            Button {
                id: addNote
                visible: totals.options.note === ""
                icon.name: Icons.note
                text: totals.options.noteAction
                onClicked: totals.cart.editNote()
                Tip { text: totals.options.noteHint; wanted: addNote.hovered }
            }
            Button {
                visible: totals.options.canDiscount
                icon.name: Icons.discount
                text: "Discount"
                onClicked: totals.cart.addDiscount()
            }
            Button {
                visible: totals.options.hasSums
                icon.name: Icons.add
                text: "Charge"
                onClicked: totals.cart.addCharge()
            }
        }
        Column {
            width: parent.width
            visible: totals.options.hasSums
            Repeater {
                model: totals.cart.sums
                SumLine { width: all.width; cart: totals.cart }
            }
        }
        Rectangle {
            width: parent.width
            height: Space.control
            visible: totals.options.hasSums && totals.options.saved !== ""
            radius: 4
            color: WinPalette.successFill
            Label {
                anchors.centerIn: parent
                text: totals.options.saved
                font: Type.strong
                color: WinPalette.successInk
            }
        }
    }
}
