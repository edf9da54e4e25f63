pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Where the money lies, and the ledger of the chosen account beside it.
FocusScope {
    id: page
    required property string restaurantId
    property AccountsController accounts: AccountsController { restaurantId: page.restaurantId }
    property bool showsArchived: false
    property string chosen                   // whose ledger is open, or was before its form
    readonly property string marked: both.shown !== null ? chosen : ""
    readonly property alias pages: both

    function show(accountId: string): void {
        chosen = accountId
        both.open("WinAccountPage", {restaurantId, accountId})
    }
    function open(name: string, properties: var): void { (T.StackView.view as PageStack).open(name, properties) }

    component AccountRow: RecordRow {
        id: row
        required property string accountId
        required property string name
        required detail
        required property string sign
        required amount
        required property bool owed
        required property bool missing
        required property bool builtIn
        required property bool archived
        required property string group
        title: name
        amountNote: owed ? "Outstanding" : builtIn ? "Built in" : ""
        ink: missing ? WinPalette.dangerInk : WinPalette.text
        selected: page.marked === accountId
        opacity: archived ? 0.6 : 1
        lead: WinThumb { size: 34; tone: Tint.Neutral; icon: row.sign }
        onClicked: page.show(accountId)
    }
    Component { id: transfer; WinTransferDialog {} }
    Component {
        id: kinds
        WinAccountKindDialog {
            kinds: page.accounts.kinds
            onAnswered: kind => both.open("WinAccountForm", {restaurantId: page.restaurantId, accountId: "", kind})
        }
    }
    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        beside: Window.width >= 1100
        icon: Icons.bank
        hint: "Pick an account to see its entries and record money."
        onFinished: (result, was) => {
            const isForm = was.page === "WinAccountForm"
            page.chosen = isForm && result !== null ? result ?? page.chosen : ""
            if (page.chosen !== "")
                page.show(page.chosen)       // back to what it was about
        }
        ScrollPane {
            anchors.fill: parent
            margin: Space.page
            above: Space.page
            below: Space.page
            spacing: Space.medium
            WinPageHeader {
                width: parent.width
                title: "Accounts"
                Button { icon.name: Icons.move; text: "Transfer"; onClicked: transfer.createObject(page, {restaurantId: page.restaurantId}) }
                Button { main: true; visible: page.accounts.canAdd; icon.name: Icons.add; text: "Add account"; onClicked: kinds.createObject(page) }
            }
            Repeater {
                model: page.accounts.groups
                WinSection {
                    id: section
                    required property string modelData
                    width: parent?.width ?? 0
                    margin: Space.small
                    title: modelData
                    subtitle: page.accounts.noteOf(section.modelData)
                    trailing: Label { text: page.accounts.sums[section.modelData]; font: Type.title }
                    Repeater {
                        model: page.accounts.accounts
                        AccountRow { visible: !archived && group === section.modelData }
                    }
                }
            }
            CardSurface {
                width: parent.width
                implicitHeight: more.height + 2 * Space.small
                Column {
                    id: more
                    x: Space.small
                    y: Space.small
                    width: parent.width - 2 * x
                    RecordRow {
                        title: "Expenses"
                        detail: "Rent, salaries, bills and other spending"
                        opens: true
                        lead: WinThumb { size: 34; tone: Tint.Neutral; icon: Icons.expenses }
                        onClicked: page.open("WinExpensesPage", {})
                    }
                    RecordRow {
                        visible: page.accounts.seesOnline
                        title: "Online payments"
                        detail: "What guests paid online, and refunds that are due"
                        opens: true
                        lead: WinThumb { size: 34; tone: Tint.Neutral; icon: Icons.card }
                        onClicked: page.open("WinOnlinePaymentsPage", {})
                    }
                    WinFoldButton {
                        visible: page.accounts.archived > 0
                        text: `Archived (${page.accounts.archived})`
                        open: page.showsArchived
                        onClicked: page.showsArchived = !page.showsArchived
                    }
                    Repeater {
                        model: page.showsArchived ? page.accounts.accounts : null
                        AccountRow { visible: archived }
                    }
                }
            }
        }
    }
    Connections {
        target: both.form as WinAccountPage
        function onPageWanted(name: string, properties: var): void { page.open(name, properties) }
        function onEditWanted(): void { both.open("WinAccountForm", {restaurantId: page.restaurantId, accountId: page.chosen, kind: 0}) }
    }
}
