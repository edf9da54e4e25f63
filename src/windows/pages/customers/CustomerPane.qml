pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// One customer: what they owe, what happened on their account, how to reach them.
DetailPage {
    id: page
    required property string restaurantId
    required property string customerId
    property CustomerController customer: CustomerController {
        restaurantId: page.restaurantId
        customerId: page.customerId
        onBillWanted: billId => page.pageWanted("WinBillDetailPage", {billId})
    }
    signal pageWanted(string name, var properties)           // over this one

    RecordHead {
        id: head
        visible: page.customer.known
        margin: page.margin
        wide: page.wide
        title: page.customer.name
        detail: page.customer.contact
        lead: WinMonogram { round: true; size: 48; text: page.customer.initials }
        WinBadge {
            anchors.verticalCenter: parent.verticalCenter
            visible: page.customer.archived
            text: "Archived"
        }
        IconButton { icon.name: Icons.refresh; text: "Refresh"; onClicked: page.customer.refresh() }
        IconButton { icon.name: Icons.edit; text: "Edit customer"; onClicked: page.finished({edit: page.customerId}) }
        commands: Repeater {
            model: page.customer.contacts
            Command {
                required property var modelData
                icon.name: modelData.icon
                text: modelData.text
                onClicked: page.customer.reach(modelData.value)
            }
        }
    }
    ScrollPane {
        anchors { top: head.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
        visible: page.customer.known
        margin: page.margin
        above: Space.large
        below: Space.page
        maximumWidth: page.wide ? 720 : 0
        spacing: Space.large
        BalanceCard { customer: page.customer }
        LoyaltyCard {
            restaurantId: page.restaurantId
            customerId: page.customerId
            onHistoryWanted: page.pageWanted("WinPointsPage", {customerId: page.customerId})
        }
        Column {
            width: parent.width
            visible: page.customer.seesStatement
            Item {
                width: parent.width
                height: 28
                Label {
                    text: "Statement"
                    font: Type.strong
                    Accessible.role: Accessible.Heading
                }
                LinkButton {
                    anchors.right: parent.right
                    visible: page.customer.hasMore
                    text: "View all transactions"
                    onClicked: page.pageWanted("WinStatementPage", {customerId: page.customerId})
                }
            }
            StatementRows {
                ledger: page.customer
                whyEmpty: page.customer.whyEmpty
            }
        }
        Column {
            width: parent.width
            visible: details.count > 0
            Label {
                text: "Details"
                font: Type.strong
                Accessible.role: Accessible.Heading
            }
            Caption {
                bottomPadding: Space.small
                text: "Right-click a line to copy it."
            }
            Repeater {
                id: details
                model: page.customer.details
                FactRow {
                    required property var modelData
                    icon.name: modelData.icon
                    name: modelData.label
                    value: modelData.value
                    badge: modelData.soon
                }
            }
        }
    }
    ProgressRing {
        anchors.centerIn: parent
        visible: !page.customer.known && !page.customer.gone
    }
    WinEmpty {
        anchors.fill: parent
        visible: page.customer.gone
        icon: Icons.customers
        title: "This customer was deleted."
    }
}
