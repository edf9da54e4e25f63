import QtQuick
import Tillora.Kit
import Tillora.Windows

// One option of a group: its name, its price and, below, the stock that it takes on top.
Item {
    id: line
    required property DishForm dish
    required property string optionId
    required property string name
    required property string price
    required property string stock
    required property bool holdsPrice    // else it is added to the dish's
    signal stockWanted()
    width: parent?.width ?? 0
    implicitHeight: 60
    TextField {
        id: title
        anchors { left: parent.left; right: amount.left; rightMargin: Space.small }
        y: 2
        label: "Option"
        placeholderText: "Option, e.g. Large"
        text: line.name
        onTextEdited: line.dish.nameOption(line.optionId, text)
        Component.onCompleted: if (line.dish.fresh === line.optionId) forceActiveFocus(Qt.TabFocusReason)
    }
    AmountField {
        id: amount
        anchors { right: bin.left; rightMargin: Space.tiny }
        y: 2
        width: 104
        horizontalAlignment: TextInput.AlignRight
        label: "Price"
        placeholderText: "0"
        prefix: line.holdsPrice ? line.dish.symbol : `+${line.dish.symbol}`
        text: line.price
        onChanged: text => line.dish.priceOption(line.optionId, text)
    }
    IconButton {
        id: bin
        anchors { right: parent.right; rightMargin: -Space.small }
        y: 2
        icon.name: Icons.close
        icon.width: 12
        color: WinPalette.textSecondary
        text: "Remove option"
        onClicked: line.dish.removeOption(line.optionId)
    }
    LinkButton {
        x: 10                            // below the typed name
        y: 37
        width: Math.min(implicitWidth, parent.width - x)
        font: Type.caption
        text: line.stock || "Link extra stock"
        onClicked: line.stockWanted()
    }
}
