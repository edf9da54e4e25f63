pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Touch

// A customer's points, wallet and visits, and what can be done about them; nothing where there is nothing to tell. On the screen of
// the customer:  LoyaltyCard { restaurantId: page.restaurantId; customerId: page.customerId }
SettingsCard {
    id: card
    required property string restaurantId
    required property string customerId
    property LoyaltyController loyalty: LoyaltyController {
        restaurantId: card.restaurantId
        customerId: card.customerId
    }
    visible: loyalty.shown
    title: "Loyalty"
    help: loyalty.on ? "" : "Off in Settings. Points already earned stay."
    Tag {
        parent: card
        anchors { right: parent.right; rightMargin: Space.page; top: parent.top; topMargin: 22 }
        text: card.loyalty.on ? "" : "Off"
    }
    RowLayout {
        width: parent.width
        visible: tiles.count > 0
        spacing: 10
        Repeater {
            id: tiles
            model: card.loyalty.balances.length      // a layout may still arrange tiles of a list that was replaced, and crash
            Rectangle {
                id: balance
                required property int index
                readonly property var tile: card.loyalty.balances[index] ?? ({})
                readonly property bool isPoints: tile.icon === "starred"
                Layout.fillWidth: true
                Layout.fillHeight: true          // both are equally high
                Layout.preferredWidth: 1
                implicitHeight: words.height + 24
                radius: Size.radius
                color: isPoints ? Colors.brandSoft : Colors.raised
                border.color: isPoints ? "transparent" : Colors.line
                Column {
                    id: words
                    x: 14
                    y: 12
                    width: parent.width - 2 * x
                    spacing: 2
                    Row {
                        spacing: 6
                        Icon { anchors.verticalCenter: parent.verticalCenter; size: 18; name: balance.tile.icon ?? ""; color: balance.isPoints ? Colors.brand : Colors.muted }
                        Label { text: balance.tile.label ?? ""; font: Type.small; color: balance.isPoints ? Colors.brandInk : Colors.inkSoft }
                    }
                    Label {
                        width: parent.width
                        fontSizeMode: Text.HorizontalFit
                        minimumPixelSize: 15
                        text: balance.tile.value ?? ""
                        font: Type.page
                    }
                    Caption {
                        width: parent.width
                        wrapMode: Text.Wrap
                        text: balance.tile.caption ?? ""
                        color: balance.tile.owes ? Colors.danger : balance.isPoints ? Colors.brandInk : Colors.muted
                    }
                }
            }
        }
    }
    Box {
        Row {
            id: facts
            width: parent.width
            height: 64
            Repeater {
                model: card.loyalty.facts
                Column {
                    id: fact
                    required property var modelData
                    anchors.verticalCenter: parent?.verticalCenter
                    width: facts.width / 3
                    leftPadding: 14
                    Caption { text: fact.modelData.label }
                    Label { width: parent.width - 20; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 12; text: fact.modelData.value; font: Type.strong }
                }
            }
        }
    }
    Row {
        id: doings
        readonly property int count: (card.loyalty.canTopUp ? 1 : 0) + (card.loyalty.canAdjust ? 1 : 0)
        width: parent.width
        visible: count > 0
        spacing: 10
        ActionTile {
            width: (doings.width - (doings.count - 1) * doings.spacing) / doings.count
            visible: card.loyalty.canTopUp
            chosen: true
            text: "Top up wallet"
            onClicked: card.loyalty.topUp()
        }
        ActionTile {
            width: (doings.width - (doings.count - 1) * doings.spacing) / doings.count
            visible: card.loyalty.canAdjust
            chosen: !card.loyalty.canTopUp
            text: "Adjust points"
            onClicked: card.loyalty.adjust()
        }
    }
    Column {
        width: parent.width
        visible: card.loyalty.seesHistory
        Label { bottomPadding: Space.tiny; text: "Recent points"; font: Type.strong; Accessible.role: Accessible.Heading }
        Repeater {
            model: card.loyalty.entries
            LedgerEntry { required entry }
        }
        HistoryFoot { history: card.loyalty.history; whyEmpty: card.loyalty.whyEmpty; goesOn: false }
        TextButton { x: -horizontalPadding; visible: card.loyalty.asksFirst; text: "Show points history"; onClicked: card.loyalty.load() }
    }
    Button {
        width: parent.width
        visible: card.loyalty.seesHistory && card.loyalty.hasMore
        text: "View all points history"
        onClicked: Navigation.push("PointsPage", {restaurantId: card.restaurantId, customerId: card.customerId})
    }
}
