import QtQuick
import Tillora.Kit
import Tillora.Touch

// One thing that is bought: how much of it, and for how much each. Quantities and prices of all lines stand in two columns.
Item {
    id: line
    required property string name
    required property string have            // "Have 2.4 kg"
    required property bool low
    required property string quantity
    required property string unit
    required property string price
    required property string missing         // of what was ordered
    property string symbol
    signal counted(string text)
    signal priced(string text)
    signal removed()
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 22
    Column {
        id: all
        x: 14
        y: 10
        width: parent.width - 2 * x
        spacing: Space.small
        Item {
            width: parent.width
            height: Math.max(words.height, 36)
            Column {
                id: words
                width: parent.width - 40
                Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: line.name; font: Type.strong }
                Caption { width: parent.width; visible: text !== ""; text: line.low ? `${line.have} · low` : line.have; color: line.low ? Colors.warning : Colors.muted }
            }
            IconButton { anchors { right: parent.right; rightMargin: -10 } y: -4; icon.name: Icons.close; icon.width: 18; ink: Colors.muted; text: `Remove ${line.name}`; onClicked: line.removed() }
        }
        Row {
            id: fields
            width: parent.width
            spacing: Space.small
            QuantityField {
                width: (fields.width - 8) * 0.56
                text: line.quantity
                unit: line.unit
                label: line.name
                step: line.unit === "g" || line.unit === "ml" ? 100 : 1
                onChanged: text => line.counted(text)
            }
            TextField {
                width: (fields.width - 8) * 0.44
                height: 48
                label: `Price of ${line.name}`
                placeholderText: "Price"
                prefix: line.symbol
                suffix: fields.width < 260 * Type.scale ? "" : `/${line.unit}`       // large text leaves no room for it
                text: line.price
                inputMethodHints: Qt.ImhFormattedNumbersOnly
                validator: RegularExpressionValidator { regularExpression: /^[\d,]*(\.\d{0,2})?$/ }
                onTextEdited: line.priced(text)
                onAccepted: nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason)
            }
        }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: line.missing; font: Type.small; color: Colors.warning }
    }
}
