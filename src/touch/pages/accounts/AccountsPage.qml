pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Where the restaurant's money is.
Page {
    id: page
    required property string restaurantId
    property AccountsController accounts: AccountsController { restaurantId: page.restaurantId }
    readonly property var sums: accounts.sums
    property bool showsArchived: false
    title: "Accounts"
    tinted: true
    actions: IconButton {
        icon.name: Icons.move
        text: "Transfer"
        onClicked: Routes.ask("MoneyEntrySheet", {restaurantId: page.restaurantId, mode: MoneyEntryForm.Transfer}, () => {})
    }
    component AccountEntry: Entry {
        id: account
        required property string accountId
        required property string name
        required detail
        required property string sign
        required property string amount
        required property bool owed
        required property bool missing
        required property bool builtIn
        required property bool withRider
        required property bool archived
        iconName: sign
        text: name
        detailLines: 4                       // the last digits tell it from others
        dimmed: archived
        leads: false
        ruled: false
        Accessible.description: owed ? `${amount}, Outstanding` : amount
        onClicked: Navigation.push("AccountPage", {restaurantId: page.restaurantId, accountId})
        Column {
            Label { anchors.right: parent.right; text: account.amount; font: Type.strong; color: account.missing ? Colors.danger : Colors.ink }
            Caption { anchors.right: parent.right; visible: account.owed; text: "Outstanding" }
            Icon { anchors.right: parent.right; visible: account.builtIn && !account.owed; name: Icons.lock; size: 13; color: Colors.quiet }
        }
    }
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        Figures { text: "Cash & bank"; value: page.sums["Cash & bank"]; figures: page.accounts.dues }
        Box {
            Entry {
                iconName: Icons.expenses
                text: "Expenses"
                detail: "Rent, salaries, bills and other spending"
                ruled: false
                onClicked: Navigation.push("ExpensesPage", {restaurantId: page.restaurantId})
            }
        }
        SectionLabel { topPadding: Space.tiny; text: "Accounts" }
        Box {
            Repeater {
                model: page.accounts.accounts
                AccountEntry { visible: !archived && !withRider }
            }
        }
        SectionLabel { visible: page.accounts.hasRiders; topPadding: Space.tiny; text: "With riders" }
        Box {
            visible: page.accounts.hasRiders
            Repeater {
                model: page.accounts.accounts
                AccountEntry { visible: !archived && withRider }
            }
        }
        TextButton {
            x: -horizontalPadding
            visible: page.accounts.archived > 0
            icon.name: page.showsArchived ? Icons.chevronUp : Icons.chevronDown
            text: `Archived (${page.accounts.archived})`
            onClicked: page.showsArchived = !page.showsArchived
        }
        Box {
            visible: page.showsArchived && page.accounts.archived > 0
            Repeater {
                model: page.accounts.accounts
                AccountEntry { visible: archived }
            }
        }
    }
    ActionBar {
        id: foot
        visible: page.accounts.canAdd
        Button {
            width: parent.width
            main: true
            icon.name: Icons.add
            text: "Add account"
            onClicked: Routes.ask("AccountKindSheet", {kinds: page.accounts.kinds}, kind => Navigation.push("AccountFormPage", {restaurantId: page.restaurantId, kind}))
        }
    }
}
