pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// What a sold dish or option takes from the stock.
Column {
    id: editor
    required property StockLinks links
    required property string each        // "per order"
    width: parent?.width ?? 0
    spacing: Space.small
    Panel {
        visible: editor.links.count > 0
        Repeater {
            model: editor.links.rows
            Item {
                id: line
                required property string itemId
                required property string name
                required property string unit
                required property string amount
                required property bool missing
                required property bool gone
                required property int index
                width: parent?.width ?? 0
                implicitHeight: 48
                Divider { width: parent.width; visible: line.index > 0 }
                Column {
                    anchors { left: parent.left; right: box.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
                    Label {
                        width: parent.width
                        text: line.name
                        color: line.gone ? WinPalette.dangerInk : WinPalette.text
                    }
                    Caption {
                        width: parent.width
                        text: line.gone ? "No longer in inventory" : editor.each
                    }
                }
                AmountField {
                    id: box
                    anchors { right: bin.left; rightMargin: Space.tiny; verticalCenter: parent.verticalCenter }
                    width: 130
                    horizontalAlignment: TextInput.AlignRight
                    label: `${line.name} ${editor.each}`
                    placeholderText: "0"
                    suffix: line.unit
                    decimals: 3
                    text: line.amount
                    invalid: line.missing
                    onChanged: text => editor.links.setAmount(line.itemId, text)
                }
                IconButton {
                    id: bin
                    anchors { right: parent.right; rightMargin: -Space.small; verticalCenter: parent.verticalCenter }
                    icon.name: Icons.close
                    icon.width: 12
                    color: WinPalette.textSecondary
                    text: "Remove"
                    onClicked: editor.links.remove(line.itemId)
                }
            }
        }
    }
    Button {
        icon.name: Icons.link
        text: "Link inventory item"
        onClicked: editor.links.add()
    }
}
