import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What can be taken out now, and what later.
Card {
    id: card
    required property ReferEarnController partner
    title: "Available to withdraw"
    Item {
        width: parent.width
        height: Math.max(sum.height, take.visible ? take.height : 0)
        FittedLabel { id: sum; anchors.verticalCenter: parent.verticalCenter; width: parent.width - (take.visible ? take.width + Space.medium : 0); text: card.partner.available; font: Type.figure; color: card.partner.owes ? Colors.danger : Colors.ink }
        Button { id: take; anchors { right: parent.right; verticalCenter: parent.verticalCenter } visible: card.partner.underWay === ""; enabled: card.partner.canWithdraw; text: "Withdraw"; onClicked: card.partner.withdraw() }
    }
    Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.partner.whenWithdraw }
    Item { width: 1; height: Space.medium }
    Row {
        width: parent.width
        spacing: Space.medium
        StatTile { width: (parent.width - parent.spacing) / 2; text: "On hold"; value: card.partner.held }
        StatTile { width: (parent.width - parent.spacing) / 2; text: "Total earned"; value: card.partner.earned }
    }
    Item { width: 1; height: Space.medium; visible: under.visible }
    Notice { id: under; visible: text !== ""; tone: Tint.Success; iconName: Icons.clock; text: card.partner.underWay }
}
