pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What is behind an entry of a customer's account.
Dialog {
    id: dialog
    required property StatementEntryForm form
    readonly property int tone: form.sign > 0 ? Tint.Danger : form.sign < 0 ? Tint.Success : Tint.Neutral
    maximumWidth: 480
    maximumHeight: 760
    title: form.title
    confirmLabel: "Close"
    cancelLabel: ""
    removeLabel: form.canReverse ? "Reverse this entry" : ""
    onConfirmed: close()
    onRemoved: form.reverse()
    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.medium             // for the scroll bar
        focus: true
        spacing: Space.medium
        Item {
            width: parent.width
            height: 32
            WinThumb { id: picture; size: 32; icon: dialog.form.icon; tone: dialog.tone }
            Label {
                anchors { left: picture.right; leftMargin: Space.medium; verticalCenter: parent.verticalCenter }
                text: dialog.form.when
                color: WinPalette.textSecondary
            }
            WinBadge {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                visible: text !== ""
                text: dialog.form.tag
                tone: dialog.form.reversed ? Tint.Neutral : Tint.Warning
            }
        }
        Panel {
            id: effect
            tone: dialog.tone
            margin: Space.large
            gap: Space.medium
            Label {
                text: dialog.form.amount
                font { family: Type.titleFamily; pixelSize: 28; weight: Font.DemiBold; strikeout: dialog.form.reversed }
                color: dialog.form.reversed ? WinPalette.textSecondary : effect.ink
            }
            Label { width: parent.width; wrapMode: Text.Wrap; text: dialog.form.effect; color: effect.ink }
        }
        Panel {
            visible: bill.count > 0
            Repeater {
                id: bill
                model: dialog.form.bill
                EntryFact {}
            }
        }
        Button {
            visible: bill.count > 0
            icon.name: Icons.receipt
            text: "Open bill"
            onClicked: dialog.form.openBill()
        }
        Panel {
            Repeater {
                model: dialog.form.facts
                EntryFact {}
            }
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: dialog.form.hint
        }
    }
}
