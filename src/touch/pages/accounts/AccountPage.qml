pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One account: what is in it, what happened today, and its entries. Pulled down, it fetches what is new.
Page {
    id: page
    required property string restaurantId
    required property string accountId
    property AccountController account: AccountController {
        restaurantId: page.restaurantId
        accountId: page.accountId
        onBillWanted: billId => Navigation.push("BillDetailPage", {restaurantId: page.restaurantId, billId})
        onCustomerWanted: customerId => Navigation.push("CustomerPage", {restaurantId: page.restaurantId, customerId})
        onExpenseWanted: expenseId => {
            if (expenseId === "")
                Navigation.push("ExpensesPage", {restaurantId: page.restaurantId})
            else
                Navigation.push("ExpenseFormPage", {restaurantId: page.restaurantId, expenseId})
        }
    }
    readonly property var today: account.today
    title: account.known ? account.name : "Account"
    subtitle: account.detail
    tinted: true
    actions: IconButton {
        visible: page.account.canEdit
        icon.name: Icons.edit
        text: "Edit account"
        onClicked: Navigation.push("AccountFormPage", {restaurantId: page.restaurantId, accountId: page.accountId})
    }

    function enter(mode: int): void { Routes.ask("MoneyEntrySheet", {restaurantId, mode, accountId}, () => {}) }

    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: page.account.known
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.account.refresh()
        Figures { text: page.account.balanceTitle; value: page.account.balance; detail: page.today.summary ?? "" }
        TodayCard {
            visible: page.today.summary !== undefined
            today: page.today
            filter: page.account.filter
            onChosen: filter => page.account.filter = filter
        }
        SectionLabel { topPadding: Space.tiny; text: "Entries" }
        Chips {
            x: -margin
            width: parent.width + 2 * margin
            margin: Fit.margin(page.width)
            options: page.account.filters
            selected: page.account.filter
            onChanged: filter => page.account.filter = filter
        }
        Card {
            Repeater {
                model: page.account.entries
                LedgerEntry {
                    required property string entryId
                    required entry
                    required heading
                    required sum
                    opens: true
                    onOpened: page.account.openEntry(entryId)
                }
            }
            HistoryFoot { history: page.account.history; whyEmpty: page.account.whyEmpty }
        }
    }
    ActionBar {
        id: foot
        visible: page.account.canRecord || page.account.lends
        Row {
            id: ways
            readonly property real each: (width - 2 * spacing) * 0.3
            width: parent.width
            visible: page.account.canRecord
            spacing: Space.small
            Button { width: ways.each; height: Size.action; horizontalPadding: 4; icon.name: Icons.moneyIn; text: "In"; onClicked: page.enter(MoneyEntryForm.MoneyIn) }
            Button { width: ways.each; height: Size.action; horizontalPadding: 4; icon.name: Icons.moneyOut; text: "Out"; onClicked: page.enter(MoneyEntryForm.MoneyOut) }
            Button { width: ways.width - 2 * (ways.each + ways.spacing); height: Size.action; horizontalPadding: 4; icon.name: Icons.move; text: "Transfer"; onClicked: page.enter(MoneyEntryForm.Transfer) }
        }
        Button {
            width: parent.width
            visible: page.account.lends
            main: true
            icon.name: Icons.customers
            text: "Customers who owe"
            onClicked: Navigation.push("CustomersPage", {restaurantId: page.restaurantId, startsOnDue: true})
        }
    }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.account.gone
        icon: Icons.bank
        title: "This account was deleted."
    }
}
