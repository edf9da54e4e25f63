pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What was spent, month by month.
Page {
    id: page
    required property string restaurantId
    property ExpensesController spending: ExpensesController { restaurantId: page.restaurantId }
    function edit(expenseId: string): void { Navigation.push("ExpenseFormPage", {restaurantId, expenseId, whenStored: month => spending.goTo(month)}) }
    title: "Expenses"
    tinted: true
    actions: Button { visible: page.spending.canManage; quiet: true; text: "Categories"; onClicked: Navigation.push("ExpenseCategoriesPage", {restaurantId: page.restaurantId}) }
    Rectangle {
        id: head
        width: parent.width
        height: month.height
        color: Colors.surface
        MonthBar {
            id: month
            margin: Fit.margin(page.width)
            text: page.spending.month
            value: page.spending.total
            detail: page.spending.count
            canNext: page.spending.canGoForth
            onPreviousWanted: page.spending.move(-1)
            onNextWanted: page.spending.move(1)
        }
        Divider { anchors.bottom: parent.bottom; color: Colors.line }
    }
    ScrollPane {
        anchors { top: head.bottom; bottom: foot.top }
        width: parent.width
        margin: Fit.margin(width)
        above: Space.small
        below: Space.large
        spacing: Space.small
        Chips {
            margin: Fit.margin(page.width)
            visible: page.spending.filters.length > 0
            options: page.spending.filters
            selected: page.spending.filter
            onChanged: category => page.spending.filter = category
        }
        Repeater {
            model: page.spending.loading ? null : page.spending.days
            Column {
                id: today
                required property string day
                required property string sum
                required property var expenses
                width: parent?.width ?? 0
                SectionRule { text: today.day; Label { text: today.sum; font: Type.smallStrong; color: Colors.inkSoft } }
                Box {
                    Repeater {
                        model: today.expenses
                        RecordEntry {
                            required property var modelData
                            iconName: modelData.iconName
                            text: modelData.category
                            note: modelData.note
                            noteLines: 3
                            detail: `${modelData.account} · ${modelData.detail}`
                            amount: modelData.amount
                            tag: modelData.mark
                            dimmed: modelData.cancelled
                            onClicked: {
                                if (modelData.ofSupplier && !dimmed)
                                    page.spending.tellOfBill()
                                else if (!dimmed)
                                    page.edit(modelData.expenseId)
                            }
                        }
                    }
                }
            }
        }
        Caption { width: parent.width; visible: page.spending.loading; topPadding: 40; horizontalAlignment: Text.AlignHCenter; text: "Loading…" }
        Column {
            width: parent.width
            visible: !page.spending.loading && page.spending.isEmpty && page.spending.error !== ""
            topPadding: 40
            Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: page.spending.error; color: Colors.muted }
            TextButton { anchors.horizontalCenter: parent.horizontalCenter; text: "Try again"; onClicked: page.spending.retry() }
        }
        EmptyState {
            visible: !page.spending.loading && page.spending.isEmpty && page.spending.error === ""
            icon: Icons.expenses
            title: "No expenses this month"
            message: page.spending.whyEmpty
        }
    }
    ActionBar {
        id: foot
        Button { width: parent.width; main: true; icon.name: Icons.add; text: "Add expense"; onClicked: if (page.spending.mayAdd()) page.edit("") }
    }
}
