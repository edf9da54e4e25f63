pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What was spent, and on what. All categories are in sight: they are what one looks for each time.
SettingsForm {
    id: page
    required property string restaurantId
    property string expenseId                // empty: a new one
    property var whenStored: () => {}        // month => …
    readonly property bool isNew: expenseId === ""
    form: ExpenseForm {
        id: expense
        restaurantId: page.restaurantId
        expenseId: page.expenseId
        onFinished: month => page.whenStored(month ?? 0)
    }
    title: isNew ? "New expense" : "Edit expense"
    saveLabel: isNew ? "Add expense" : "Save"
    canRemove: !isNew
    SettingsCard {
        SumField { field: "amount"; prefix: expense.symbol; autofocus: page.isNew }
        FormField {
            label: "Category"
            Grid {
                id: grid
                width: parent.width
                columns: Fit.columns(4, width, 130 * Type.scale, 8, 2)
                spacing: Space.small
                Repeater {
                    model: expense.categories
                    CategoryTile {
                        required property var modelData
                        width: (grid.width - 8 * (grid.columns - 1)) / grid.columns
                        iconName: modelData.icon
                        text: modelData.text
                        chosen: modelData.value === expense.draft.category
                        onClicked: expense.set("category", modelData.value)
                    }
                }
            }
        }
    }
    SettingsCard {
        Box {
            PickRow { field: "accountId"; text: "Paid from"; options: expense.accounts }
            ValueRow { text: "Date"; value: expense.day; onClicked: expense.pickDay() }
        }
        FormText { field: "note"; label: "Note"; optional: true; maximumLength: 80; placeholderText: "November rent"; help: expense.by }
    }
}
