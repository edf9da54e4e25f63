pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One customer: where they stand, how to reach them, and what has happened on their account. Pulled down, it fetches what is new.
Page {
    id: page
    required property string restaurantId
    required property string customerId
    property CustomerController customer: CustomerController {
        restaurantId: page.restaurantId
        customerId: page.customerId
        onBillWanted: billId => Navigation.push("BillDetailPage", {restaurantId: page.restaurantId, billId})
    }
    title: customer.known ? customer.name : "Customer"
    tinted: true
    actions: IconButton {
        visible: page.customer.known
        icon.name: Icons.edit
        text: "Edit customer"
        onClicked: Navigation.push("CustomerFormPage", {restaurantId: page.restaurantId, customerId: page.customerId})
    }
    ScrollPane {
        anchors.fill: parent
        visible: page.customer.known
        above: 10
        below: Space.large
        spacing: 10
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.customer.refresh()
        SettingsCard {
            Item {
                width: parent.width
                height: Math.max(48, words.height)
                Monogram { id: avatar; person: true; size: 48; text: page.customer.initials }
                Column {
                    id: words
                    anchors { left: avatar.right; leftMargin: Space.medium; right: contact.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
                    Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: page.customer.name; font: Type.section }
                    Row {
                        width: parent.width
                        spacing: 6
                        Caption {
                            width: Math.min(implicitWidth, words.width - (archived.visible ? archived.width + 6 : 0))
                            text: page.customer.phoneOrEmail
                            font: Type.small
                        }
                        Tag { id: archived; text: page.customer.archived ? "Archived" : "" }
                    }
                }
                Row {
                    id: contact
                    anchors { right: parent.right; rightMargin: -8; verticalCenter: parent.verticalCenter }
                    Repeater {
                        model: page.customer.contacts
                        IconButton {
                            required property var modelData
                            icon.name: modelData.icon
                            ink: Colors.brand
                            text: modelData.text
                            onClicked: page.customer.reach(modelData.value)
                        }
                    }
                }
            }
            BalancePanel { account: page.customer.balance }
            Flow {
                id: doings
                readonly property int count: page.customer.actions.length
                readonly property bool full: count > 2 && width < 480                // for words: the usual one stands above the others
                readonly property int columns: full ? 2 : count
                width: parent.width
                visible: count > 0
                spacing: 10
                Repeater {
                    model: page.customer.actions
                    ActionTile {
                        required property var modelData
                        required property int index
                        width: doings.full && chosen ? doings.width : Math.floor((doings.width - 10 * (doings.columns - 1)) / doings.columns)
                        chosen: index === 0
                        icon.name: width >= 140 ? modelData.icon : ""
                        text: modelData.text
                        onClicked: page.customer.act(modelData.value)
                    }
                }
            }
        }
        SettingsCard {
            visible: details.count > 0
            title: "Details"
            help: "Long-press a line to copy it."
            Column {
                width: parent.width
                Repeater {
                    id: details
                    model: page.customer.details
                    DetailRow {
                        required property var modelData
                        required property int index
                        detail: modelData
                        ruled: index > 0
                    }
                }
            }
        }
        SettingsCard {
            id: location
            readonly property var place: page.customer.place
            readonly property color ink: [Colors.muted, Colors.warning, Colors.brandInk][place.state]
            title: "Delivery location"
            Item {
                width: parent.width
                height: where.height
                Icon { y: 2; name: Icons.place; color: location.ink }
                Column {
                    id: where
                    x: 32
                    width: parent.width - x
                    Label { text: location.place.title; font: Type.strong; color: location.ink }
                    Caption { width: parent.width; wrapMode: Text.Wrap; text: location.place.detail }
                }
            }
            Flow {
                width: parent.width
                spacing: Space.small
                ActionTile { icon.name: Icons.share; text: "Send location request"; onClicked: page.customer.askWhere() }
                ActionTile { icon.name: Icons.place; text: "Pick on map"; onClicked: page.customer.pickPlace() }
                ActionTile {
                    visible: Array.from(page.customer.contacts).some(way => way.value === "map")
                    icon.name: Icons.map
                    text: "Open in Maps"
                    onClicked: page.customer.reach("map")
                }
            }
        }
        LoyaltyCard { restaurantId: page.restaurantId; customerId: page.customerId }
        SettingsCard {
            visible: page.customer.seesStatement
            title: "Statement"
            LedgerEntries { ledger: page.customer; whyEmpty: page.customer.whyEmpty }
            Button {
                width: parent.width
                visible: page.customer.hasMore
                text: "View all transactions"
                onClicked: Navigation.push("StatementPage", {restaurantId: page.restaurantId, customerId: page.customerId})
            }
        }
    }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.customer.gone
        icon: Icons.customers
        title: "This customer was deleted."
    }
}
