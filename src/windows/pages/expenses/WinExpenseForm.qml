import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Money that was spent: how much comes first, the rest is chosen.
CardForm {
    id: page
    required property string restaurantId
    required property string expenseId       // empty: a new one
    readonly property bool isNew: expenseId === ""
    form: ExpenseForm {
        id: expense
        restaurantId: page.restaurantId
        expenseId: page.expenseId
    }
    title: isNew ? "New expense" : "Edit expense"
    saveLabel: isNew ? "Add expense" : "Save"
    cancelLabel: "Close"
    canRemove: !isNew
    removeLabel: "Cancel expense"
    onSubmitted: expense.save()
    CardSurface {
        width: parent.width
        implicitHeight: fields.height + 2 * Space.large
        Column {
            id: fields
            x: Space.large
            y: Space.large
            width: parent.width - 2 * x
            spacing: Space.medium
            WinLabeled {
                field: "amount"
                label: "Amount"
                AmountField {
                    width: parent.width
                    height: Space.mainAction
                    focus: true
                    label: "Amount"
                    font: Type.title
                    prefix: expense.symbol
                    text: expense.draft.amount
                    invalid: "amount" in expense.errors
                    onChanged: text => expense.set("amount", text)
                    onAccepted: expense.save()
                }
            }
            WinSelect { field: "category"; label: "Category"; placeholderText: "Choose"; options: expense.categories }
            WinSelect { field: "accountId"; label: "Paid from"; placeholderText: "Choose"; options: expense.accounts }
            WinLabeled { label: "Date"; help: expense.day; DayField { field: "day"; width: parent.width; label: "Date" } }
            WinTextBox { field: "note"; label: "Note"; optional: true; maximumLength: 80; minLines: 2; maxLines: 3; placeholderText: "November rent" }
        }
    }
    Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: expense.by }
}
