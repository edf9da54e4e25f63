pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What a sold dish or option takes from the stock.
Column {
    id: editor
    required property StockLinks links
    required property string each            // "per order"
    width: parent?.width ?? 0
    spacing: Space.small
    Repeater {
        model: editor.links.rows
        Rectangle {
            id: line
            required property string itemId
            required property string name
            required property string unit
            required property string amount
            required property bool missing
            required property bool gone
            width: parent?.width ?? 0
            height: Math.max(words.height, box.height) + 16
            radius: Size.radius
            color: "transparent"
            border.color: Colors.line
            Column {
                id: words
                anchors { left: parent.left; leftMargin: 14; right: box.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
                Label {
                    width: parent.width
                    wrapMode: Text.Wrap
                    maximumLineCount: 2
                    text: line.name
                    font: Type.body
                    color: line.gone ? Colors.danger : Colors.ink
                }
                Caption { width: parent.width; wrapMode: Text.Wrap; text: line.gone ? "No longer in inventory" : editor.each }
            }
            TextField {
                id: box
                anchors { right: bin.left; verticalCenter: parent.verticalCenter }
                width: 120
                horizontalAlignment: TextInput.AlignRight
                label: `${line.name} ${editor.each}`
                placeholderText: "0"
                suffix: line.unit
                inputMethodHints: Qt.ImhFormattedNumbersOnly
                validator: NumberRule { decimals: 3 }
                text: line.amount
                invalid: line.missing
                onTextEdited: editor.links.setAmount(line.itemId, text)
            }
            IconButton {
                id: bin
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                icon.name: Icons.close
                icon.width: 18
                ink: Colors.muted
                text: "Remove"
                onClicked: editor.links.remove(line.itemId)
            }
        }
    }
    TextButton {
        icon.name: Icons.link
        text: "Link inventory item"
        onClicked: editor.links.add()
    }
}
