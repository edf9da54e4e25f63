pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Choices on top of a dish's price.
Rectangle {
    id: card
    required property DishForm dish
    required property string groupId
    required property string name
    width: parent?.width ?? 0
    height: column.height + 28
    radius: Size.radius
    color: "transparent"
    border.color: Colors.line
    Column {
        id: column
        x: 14
        y: 14
        width: parent.width - 28
        spacing: Space.small
        Row {
            width: parent.width
            spacing: Space.small
            TextField {
                width: parent.width - bin.width - parent.spacing
                label: "Group name"
                placeholderText: "e.g. Toppings, Spice level"
                text: card.name
                onTextEdited: card.dish.nameGroup(card.groupId, text)
                Component.onCompleted: if (card.dish.fresh === card.groupId) forceActiveFocus()
            }
            IconButton {
                id: bin
                anchors.verticalCenter: parent.verticalCenter
                icon.name: Icons.bin
                icon.width: 20
                ink: Colors.muted
                text: "Remove group"
                onClicked: card.dish.removeGroup(card.groupId)
            }
        }
        Repeater {
            model: card.dish.optionsOf(card.groupId)
            OptionFields {
                dish: card.dish
                nameHint: "Option, e.g. Extra cheese"
                removeLabel: "Remove option"
                adds: true
            }
        }
        TextButton {
            icon.name: Icons.add
            text: "Add option"
            onClicked: card.dish.addOption(card.groupId)
        }
    }
}
