import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What is to be known about money that comes, goes or moves. The mode changes what the fields mean, not where they stand: "To" has its
// place below "From", and the note gives way.
Column {
    id: fields
    required property MoneyEntryForm entry
    readonly property int half: Math.floor((width - Space.medium) / 2)
    width: parent?.width ?? 0
    spacing: Space.medium

    function begin(): void { sum.forceActiveFocus(Qt.TabFocusReason) }

    Item {
        width: parent.width
        height: sum.height
        WinAmountField {
            id: sum
            width: fields.half
            field: "amount"
            label: "Amount"
            prefix: fields.entry.symbol
            placeholderText: "0"
            autofocus: true
        }
        WinSelect {
            x: fields.half + Space.medium
            width: fields.half
            field: "accountId"
            label: fields.entry.accountLabel
            placeholderText: "Choose"
            options: fields.entry.accounts
        }
    }
    Item {
        width: parent.width
        height: note.height
        WinSelect {
            x: fields.half + Space.medium
            width: fields.half
            visible: fields.entry.moves
            field: "toId"
            label: "To"
            placeholderText: "Choose"
            options: fields.entry.targets
        }
        WinField {
            id: note
            width: fields.entry.moves ? fields.half : parent.width
            field: "note"
            label: "Note"
            optional: true
            placeholderText: fields.entry.noteHint
            maximumLength: 80
        }
    }
}
