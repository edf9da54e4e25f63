pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// One group of variants with its options.
Panel {
    id: card
    required property DishForm dish
    required property string groupId
    required property string name
    readonly property bool holdsPrice: dish.bySize && dish.firstGroup === groupId        // else its options add to the dish's
    signal stockWanted(string optionId)
    Item {
        width: parent.width
        height: 44
        TextField {
            id: title
            anchors { left: parent.left; right: mark.visible ? mark.left : bin.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
            label: "Group name"
            placeholderText: "Group name, e.g. Size, Toppings"
            font: Type.strong
            text: card.name
            onTextEdited: card.dish.nameGroup(card.groupId, text)
            Component.onCompleted: if (card.dish.fresh === card.groupId) forceActiveFocus(Qt.TabFocusReason)
        }
        WinBadge {
            id: mark
            anchors { right: bin.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
            visible: card.holdsPrice
            tone: Tint.Success
            text: "Required"
        }
        IconButton {
            id: bin
            anchors { right: parent.right; rightMargin: -Space.small; verticalCenter: parent.verticalCenter }
            icon.name: Icons.bin
            color: WinPalette.textSecondary
            text: "Remove group"
            onClicked: card.dish.removeGroup(card.groupId)
        }
    }
    Repeater {
        model: card.dish.optionsOf(card.groupId)
        DishOptionLine {
            dish: card.dish
            holdsPrice: card.holdsPrice
            onStockWanted: card.stockWanted(optionId)
        }
    }
    Item {
        width: parent.width
        height: 32
        LinkButton {
            anchors.verticalCenter: parent.verticalCenter
            text: "Add option"
            onClicked: card.dish.addOption(card.groupId)
        }
    }
}
