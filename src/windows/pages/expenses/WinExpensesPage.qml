pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What a month cost, by day, and the chosen expense beside it.
FocusScope {
    id: page
    required property string restaurantId
    property ExpensesController spending: ExpensesController { restaurantId: page.restaurantId }
    readonly property alias pages: both

    function edit(expenseId: string): void {
        if (both.shown?.expenseId === expenseId)
            both.form.forceActiveFocus()     // what is typed there stays
        else
            both.open("WinExpenseForm", {restaurantId, expenseId})
    }

    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        beside: Window.width >= 1100
        formWidth: 420
        onFinished: month => page.spending.goTo(month ?? 0)
        Item {
            anchors { fill: parent; margins: Space.page }
            WinPageHeader {
                id: header
                width: parent.width
                title: "Expenses"
                Button { visible: page.spending.canManage; icon.name: Icons.folder; text: "Categories"; onClicked: (page.T.StackView.view as PageStack).open("WinExpenseCategoriesPage", {}) }
                Button { main: true; icon.name: Icons.add; text: "Add expense"; onClicked: if (page.spending.mayAdd()) page.edit("") }
            }
            Item {
                id: month
                anchors { top: header.bottom; topMargin: Space.medium }
                width: parent.width
                height: Space.control
                PeriodBar { text: page.spending.month; canGoForth: page.spending.canGoForth; onMoved: by => page.spending.move(by) }
                Row {
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    spacing: 6
                    Label { id: sum; text: page.spending.total; font: Type.title }
                    Label { anchors.baseline: sum.baseline; text: `· ${page.spending.count}`; color: WinPalette.textSecondary }
                }
            }
            ChipLine {                       // the table stays where it is when a form opens
                id: kinds
                anchors { top: month.bottom; topMargin: Space.medium }
                width: parent.width
                visible: page.spending.filters.length > 0
                Repeater {
                    model: page.spending.filters
                    Chip {
                        required property var modelData
                        filter: true
                        text: modelData.text
                        chosen: modelData.value === page.spending.filter
                        onClicked: page.spending.filter = modelData.value
                    }
                }
            }
            Item {
                id: body
                anchors { top: kinds.visible ? kinds.bottom : month.bottom; topMargin: Space.medium; bottom: parent.bottom }
                width: parent.width
                ExpenseTable {
                    width: parent.width
                    height: Math.min(implicitHeight, parent.height)
                    visible: !page.spending.loading && count > 0
                    expenses: page.spending.rows
                    narrowedBy: page.spending.filter
                    sums: page.spending.sums
                    chosen: both.shown?.expenseId ?? ""
                    onOpened: expenseId => page.edit(expenseId)
                }
                ProgressRing { anchors.horizontalCenter: parent.horizontalCenter; y: 60; visible: page.spending.loading }
                WinRetry {
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: Math.min(360, parent.width)
                    y: 40
                    visible: !page.spending.loading && page.spending.isEmpty && page.spending.error !== ""
                    message: page.spending.error
                    onRetry: page.spending.retry()
                }
                WinEmpty {
                    width: parent.width
                    visible: !page.spending.loading && page.spending.isEmpty && page.spending.error === ""
                    framed: true
                    icon: Icons.expenses
                    title: "No expenses this month"
                    message: page.spending.whyEmpty
                    action: "Add expense"
                    onActed: page.edit("")
                }
            }
        }
    }
}
