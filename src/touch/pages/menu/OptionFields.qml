import QtQuick
import Tillora.Kit
import Tillora.Touch

// One price of a dish, or one add-on: its name, how much it is, and the stock that it takes.
Column {
    id: line
    required property DishForm dish
    required property string optionId
    required property string name
    required property string price
    required property string stock
    property string nameHint
    property string removeLabel
    property bool adds: false                // to the dish's price
    property bool showsStock: true
    property bool invalid: false
    width: parent?.width ?? 0
    Row {
        width: parent.width
        spacing: Space.small
        TextField {
            id: title
            width: (parent.width - bin.width - 2 * parent.spacing) * 0.58
            label: "Name"
            placeholderText: line.nameHint
            text: line.name
            inputMethodHints: Qt.ImhNone
            onTextEdited: line.dish.nameOption(line.optionId, text)
            Component.onCompleted: if (line.dish.fresh === line.optionId) forceActiveFocus()
        }
        TextField {
            width: (parent.width - bin.width - 2 * parent.spacing) * 0.42
            label: "Price"
            placeholderText: "0"
            prefix: line.adds ? `+${line.dish.symbol}` : line.dish.symbol
            inputMethodHints: Qt.ImhFormattedNumbersOnly
            validator: NumberRule {}
            text: line.price
            invalid: line.invalid
            onTextEdited: line.dish.priceOption(line.optionId, text)
        }
        IconButton {
            id: bin
            anchors.verticalCenter: parent.verticalCenter
            icon.name: Icons.close
            icon.width: 18
            ink: Colors.muted
            text: line.removeLabel
            onClicked: line.dish.removeOption(line.optionId)
        }
    }
    TextButton {
        visible: line.showsStock
        icon.name: Icons.link
        text: line.stock || "Link extra stock"
        onClicked: {
            line.dish.editStock(line.optionId)
            Routes.ask("OptionStockSheet", {dish: line.dish}, () => {})
        }
    }
}
