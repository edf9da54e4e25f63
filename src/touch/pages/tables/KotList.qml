pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The tickets of a table, the latest first.
Column {
    id: list
    required property TableController order
    spacing: 10
    Notice {
        visible: text !== ""
        iconName: Icons.receipt
        text: list.order.notice
    }
    Repeater {
        model: list.order.batches
        KotCard {
            id: card
            required property var batch
            readonly property bool idle: list.order.canBill && !(kot.busy ?? false)
            kot: batch
            acts: list.order.canBill && (saved || (kot.notPrinted ?? false) || (kot.canEdit ?? false) || (kot.canServe ?? false))
            onLineTapped: lineId => list.order.pickStage(lineId)
            leading: TextButton { visible: list.order.canBill && (card.kot.canServe ?? false); icon.name: Icons.check; text: "Mark served"; onClicked: list.order.markServed(card.kot.batchId) }
            TextButton { visible: card.saved; enabled: card.idle; text: "Add to bill"; onClicked: list.order.billSaved(card.kot.batchId) }
            TextButton { visible: card.saved; enabled: card.idle; text: "Send to kitchen"; onClicked: list.order.sendSaved(card.kot.batchId) }
            IconButton { visible: card.saved; enabled: card.idle; icon.name: Icons.bin; icon.width: 18; ink: Colors.danger; text: "Discard"; onClicked: list.order.discardSaved(card.kot.batchId) }
            TextButton { visible: list.order.canBill && (card.kot.notPrinted ?? false); text: "Reprint"; onClicked: list.order.reprint(card.kot.batchId) }
            TextButton { visible: card.kot.canEdit ?? false; text: "Edit"; Accessible.name: `Edit ${card.kot.number}`; onClicked: list.order.edit(card.kot.batchId) }
        }
    }
    SectionRule { visible: list.order.parts.length > 0; text: "Split bills" }
    Repeater {
        model: list.order.parts
        Label { required property string modelData; text: modelData }
    }
}
