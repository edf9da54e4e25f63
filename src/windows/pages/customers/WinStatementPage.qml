import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// All that happened on a customer's account.
FocusScope {
    id: page
    required property string restaurantId
    required property string customerId
    property StatementController statement: StatementController {
        restaurantId: page.restaurantId
        customerId: page.customerId
        onBillWanted: billId => (page.T.StackView.view as PageStack).open("WinBillDetailPage", {billId})
    }
    WinBoard {
        anchors.fill: parent
        focus: true
        maximumWidth: 840
        title: "Statement"
        subtitle: page.statement.name
        actions: IconButton { icon.name: Icons.refresh; text: "Refresh"; onClicked: page.statement.history.refresh() }
        onContentYChanged: if (contentHeight - height - contentY < 400) page.statement.history.reached()
        Column {
            width: parent.width
            spacing: Space.small
            WinChips {
                filters: true
                options: page.statement.kinds
                selected: page.statement.kind
                onChanged: kind => page.statement.kind = kind
            }
            WinChips {
                filters: true
                options: page.statement.period.options
                selected: page.statement.period.chosen
                onChanged: period => page.statement.period.choose(period)
            }
        }
        WinFigures {
            alike: true
            figures: page.statement.totals
        }
        WinCard {
            width: parent.width
            padding: Space.large
            StatementRows {
                ledger: page.statement
                whyEmpty: page.statement.whyEmpty
                goesOn: true
            }
        }
    }
}
