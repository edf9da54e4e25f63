pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// A customer's points, wallet and visits, and what can be done about them; nothing where there is nothing to tell. On the page of
// the customer:
//     LoyaltyCard { restaurantId: page.restaurantId; customerId: page.customerId; onHistoryWanted: page.pageWanted("WinPointsPage", {customerId}) }
Column {
    id: card
    required property string restaurantId
    required property string customerId
    property LoyaltyController loyalty: LoyaltyController {
        restaurantId: card.restaurantId
        customerId: card.customerId
    }
    signal historyWanted()
    width: parent?.width ?? 0
    visible: loyalty.shown
    spacing: Space.small
    Row {
        spacing: Space.small
        Label {
            text: "Loyalty"
            font: Type.strong
            Accessible.role: Accessible.Heading
        }
        WinBadge {
            implicitHeight: 20
            visible: !card.loyalty.on
            text: "Off"
        }
    }
    Caption {
        width: parent.width
        visible: !card.loyalty.on
        wrapMode: Text.Wrap
        text: "Off in Settings. Points already earned stay."
    }
    RowLayout {
        width: parent.width
        visible: balances.count > 0
        spacing: Space.small
        Repeater {
            id: balances
            model: card.loyalty.balances.length          // the same tiles go on with new figures
            Panel {
                id: balance
                required property int index
                readonly property var shown: card.loyalty.balances[index] ?? {}
                Layout.fillWidth: true
                Layout.fillHeight: true          // both are equally high
                Layout.preferredWidth: 1
                Label { text: balance.shown.label ?? ""; color: WinPalette.textSecondary }
                Label {
                    width: parent?.width ?? 0
                    fontSizeMode: Text.HorizontalFit
                    minimumPixelSize: 14
                    text: balance.shown.value ?? ""
                    font: Type.title
                }
                Caption {
                    width: parent?.width ?? 0
                    wrapMode: Text.Wrap
                    text: balance.shown.caption ?? ""
                    color: balance.shown.owes ? WinPalette.dangerInk : WinPalette.textSecondary
                }
            }
        }
    }
    Row {
        id: facts
        width: parent.width
        Repeater {
            model: card.loyalty.facts
            Column {
                id: fact
                required property var modelData
                width: facts.width / 3
                leftPadding: Space.medium
                Caption { text: fact.modelData.label }
                Label { text: fact.modelData.value; font: Type.strong }
            }
        }
    }
    Flow {
        width: parent.width
        visible: card.loyalty.canTopUp || card.loyalty.canAdjust
        topPadding: Space.tiny
        spacing: Space.small
        Button {
            visible: card.loyalty.canTopUp
            main: !Array.from(card.loyalty.balances).some(balance => balance.owes)       // else their dues come first
            text: "Top up wallet"
            onClicked: card.loyalty.topUp()
        }
        Button {
            visible: card.loyalty.canAdjust
            text: "Adjust points"
            onClicked: card.loyalty.adjust()
        }
    }
    Column {
        width: parent.width
        visible: card.loyalty.seesHistory
        topPadding: Space.small
        Label {
            text: "Recent points"
            font: Type.strong
            Accessible.role: Accessible.Heading
        }
        Column {
            x: -Space.small
            width: parent.width + 2 * Space.small
            Repeater {
                model: card.loyalty.entries
                LedgerRow { required entry; enabled: false }
            }
        }
        HistoryFoot {
            history: card.loyalty.history
            whyEmpty: card.loyalty.whyEmpty
            goesOn: false
        }
        LinkButton {
            visible: card.loyalty.asksFirst
            text: "Show points history"
            onClicked: card.loyalty.load()
        }
        LinkButton {
            visible: card.loyalty.hasMore
            text: "View all points history"
            onClicked: card.historyWanted()
        }
    }
}
