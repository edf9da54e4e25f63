pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// One account: what it holds, money that comes and goes, and its ledger.
DetailPage {
    id: page
    required property string restaurantId
    required property string accountId
    property AccountController account: AccountController { restaurantId: page.restaurantId; accountId: page.accountId }
    signal pageWanted(string name, var properties)           // over this one
    signal editWanted()
    unsaved: entry.unsaved

    RecordHead {
        id: head
        visible: page.account.known
        margin: page.margin
        wide: page.wide
        title: page.account.name
        detail: page.account.detail
        lead: WinThumb { size: 40; tone: Tint.Neutral; icon: page.account.icon }
        IconButton { icon.name: Icons.refresh; text: "Refresh"; onClicked: page.account.refresh() }
        IconButton { visible: page.account.canEdit; icon.name: Icons.edit; text: "Edit account"; onClicked: page.editWanted() }
    }
    ScrollPane {
        anchors { top: head.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
        visible: page.account.known
        margin: page.margin
        above: Space.large
        below: Space.page
        maximumWidth: page.wide ? 720 : 0
        spacing: Space.large
        Panel {
            margin: Space.large
            gap: Space.large
            Item {
                width: parent.width
                height: 36
                Label { anchors.verticalCenter: parent.verticalCenter; text: page.account.balanceTitle; font: Type.strong; color: WinPalette.textSecondary }
                Label {
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    text: page.account.balance
                    font: Type.figure
                    color: page.account.owes ? WinPalette.dangerInk : WinPalette.text
                }
            }
            Item { width: 1; height: Space.medium; visible: page.account.canRecord || page.account.lends }
            MoneyEntry {
                id: entry
                visible: page.account.canRecord
                restaurantId: page.restaurantId
                accountId: page.accountId
            }
            Button {
                visible: page.account.lends
                main: true
                icon.name: Icons.customers
                text: "Customers who owe"
                onClicked: page.pageWanted("WinCustomersPage", {startsOnDue: true})
            }
        }
        Column {
            width: parent.width
            Column {
                x: -Space.small
                width: parent.width + 2 * Space.small
                Repeater {
                    model: page.account.entries
                    LedgerRow {
                        id: row
                        required property string entryId
                        required entry
                        required heading
                        onOpened: page.account.openEntry(entryId)
                        onMenuWanted: at => menu.ask(row, entryId, at)
                    }
                }
            }
            HistoryFoot {
                history: page.account.history
                whyEmpty: page.account.whyEmpty
            }
        }
        Caption { visible: page.account.canUndo; text: "Right-click an entry to reverse it." }
    }
    Menu {
        id: menu
        property string entryId
        property bool undoes: false
        function ask(row: Item, id: string, at: point): void {
            entryId = id
            undoes = page.account.canReverse(id)
            popup(row, at)
        }
        MenuItem { icon.name: Icons.receipt; text: "Open"; onTriggered: page.account.openEntry(menu.entryId) }
        MenuItem {
            visible: menu.undoes
            height: visible ? implicitHeight : 0
            icon.name: Icons.undo
            text: "Reverse this entry"
            onTriggered: page.account.reverse(menu.entryId)
        }
    }
    WinEmpty {
        anchors.fill: parent
        visible: page.account.gone
        icon: Icons.bank
        title: "This account was deleted."
    }
}
