pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What is behind an entry of a customer's account.
Sheet {
    id: dialog
    required property StatementEntryForm form
    readonly property color ink: form.sign > 0 ? Colors.danger : form.sign < 0 ? Colors.brandInk : Colors.ink
    title: form.title
    subtitle: form.when
    Rectangle {
        width: parent.width
        height: effect.height + 28
        radius: 8
        color: dialog.form.sign > 0 ? Colors.dangerSoft : dialog.form.sign < 0 ? Colors.brandSoft : Colors.fill
        Column {
            id: effect
            x: Space.large
            y: 14
            width: parent.width - 2 * x
            Item {
                width: parent.width
                height: amount.height
                Label {
                    id: amount
                    width: parent.width - (tag.visible ? tag.width + Space.small : 0)
                    fontSizeMode: Text.HorizontalFit
                    minimumPixelSize: 18
                    text: dialog.form.amount
                    font { family: Type.family; pixelSize: Type.figure.pixelSize; weight: Font.Bold; strikeout: dialog.form.reversed }
                    color: dialog.form.reversed ? Colors.muted : dialog.ink
                }
                Tag {
                    id: tag
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    text: dialog.form.tag
                    tone: dialog.form.reversed ? Tint.Neutral : Tint.Warning
                }
            }
            Label { width: parent.width; wrapMode: Text.Wrap; text: dialog.form.effect; font: Type.small; color: dialog.ink }
        }
    }
    Item { width: 1; height: Space.medium }
    Column {
        width: parent.width
        visible: bill.count > 0
        bottomPadding: Space.medium
        spacing: Space.small
        Box {
            Repeater {
                id: bill
                model: dialog.form.bill
                EntryFact {}
            }
        }
        Button { width: parent.width; icon.name: Icons.receipt; text: "Open bill"; onClicked: dialog.form.openBill() }
    }
    Box {
        Repeater {
            model: dialog.form.facts
            EntryFact {}
        }
    }
    Caption { width: parent.width; visible: text !== ""; topPadding: Space.medium; wrapMode: Text.Wrap; text: dialog.form.hint }
    pinned: Button {
        width: parent?.width ?? 0
        visible: dialog.form.canReverse
        danger: true
        icon.name: Icons.undo
        text: "Reverse this entry"
        onClicked: dialog.form.reverse()
    }
}
