import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One saved bill, and what can be done with it.
Page {
    id: page
    required property string restaurantId
    required property string billId
    property BillController bill: BillController {
        restaurantId: page.restaurantId
        billId: page.billId
        onEditing: start => Navigation.push("CounterPage", {restaurantId: page.restaurantId, start})
        onPapersAsked: papers.open()
    }
    title: bill.isThere ? bill.number : "Bill"
    tinted: true
    actions: Row {
        visible: page.bill.isThere
        IconButton { enabled: !page.bill.busy; icon.name: Icons.share; text: "Share bill"; onClicked: page.bill.share() }
        IconButton { icon.name: Icons.printer; text: "Print"; onClicked: page.bill.choosePaper() }
        IconButton { visible: page.bill.canEdit; enabled: !page.bill.busy; icon.name: Icons.edit; text: "Edit bill"; onClicked: page.bill.edit() }
    }
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        visible: page.bill.isThere
        above: 10
        below: Space.large
        spacing: 10
        SettingsCard {
            Item {
                width: parent.width
                height: total.height
                Label {
                    id: total
                    width: parent.width - state.width - Space.small
                    fontSizeMode: Text.HorizontalFit
                    minimumPixelSize: 22
                    text: page.bill.total
                    font { family: Type.family; pixelSize: Type.figure.pixelSize; weight: Font.Bold; strikeout: page.bill.cancelled }
                    color: page.bill.cancelled ? Colors.muted : Colors.ink
                }
                Tag {
                    id: state
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    margin: 4
                    text: page.bill.status
                    tone: page.bill.tone
                }
            }
            BillMark {
                iconName: Icons.history
                title: page.bill.edited
                detail: page.bill.lastEdit
                more: "See changes"
                onClicked: page.bill.showEdits()
            }
            BillMark {
                iconName: Icons.unavailable
                tone: Tint.Danger
                title: page.bill.cancelled ? "Cancelled" : ""
                detail: page.bill.cancelledBy
                reason: page.bill.reason === "" ? "" : `Reason: ${page.bill.reason}`
            }
            Remark {
                iconName: Icons.warning
                ink: Colors.warning
                text: page.bill.unsent ? "Saved on this device, not synced yet" : ""
            }
            DetailRows {
                rows: page.bill.facts
                onOpened: Navigation.push("CustomerPage", {restaurantId: page.restaurantId, customerId: page.bill.customerId})
            }
        }
        SettingsCard {
            BillLines { lines: page.bill.lines }
            Divider { width: parent.width; color: Colors.line }
            DetailRows { rows: page.bill.sums }
        }
        SettingsCard {
            title: "Paid by"
            Label {
                width: parent.width
                visible: text !== ""
                wrapMode: Text.Wrap
                text: page.bill.unpaid ? "Payment pending. Pick how it was paid once the customer pays." : page.bill.payments.length === 0 ? "Nothing to pay" : ""
                font: Type.smallText
                color: Colors.muted
            }
            DetailRows { visible: page.bill.payments.length > 0; rows: page.bill.payments }
            Column {
                width: parent.width
                visible: online.count > 0
                Repeater {
                    id: online
                    model: page.bill.paidOnline
                    FactRow {}
                }
            }
        }
        DeliveryCard { card: page.bill.platform }
        DeliveryCard { card: page.bill.delivery; tracked: page.bill.isTracked; onShared: page.bill.shareTracking() }
        SettingsCard {
            visible: page.bill.loyalty.length + page.bill.customerNow.length > 0
            title: "Loyalty & wallet"
            DetailRows { rows: page.bill.loyalty }
            Label { visible: page.bill.customerNow.length > 0; text: `${page.bill.customer} now`; font: Type.smallStrong }
            DetailRows { visible: page.bill.customerNow.length > 0; rows: page.bill.customerNow }
        }
        Item {
            width: parent.width
            height: cancel.height + Space.small
            visible: page.bill.canCancel
            Button {
                id: cancel
                x: Fit.margin(parent.width, 720, Space.page)
                width: parent.width - 2 * x
                danger: true
                enabled: !page.bill.busy
                icon.name: Icons.unavailable
                text: "Cancel bill"
                onClicked: page.bill.cancel()
            }
        }
    }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.bill.isMissing
        icon: Icons.receipt
        title: "Bill not found"
        message: "This bill is not on this device. Open its day in Orders to load it."
    }
    ActionBar {
        least: Space.page
        id: foot
        visible: page.bill.canPay
        Button {
            width: parent.width
            main: true
            enabled: !page.bill.busy
            icon.name: Icons.cash
            text: `Take payment · ${page.bill.due}`
            onClicked: page.bill.takePayment()
        }
    }
    Sheet {
        id: papers
        title: `Print ${page.bill.number}`
        subtitle: "Choose what to send to the printer."
        Column {
            width: parent.width
            spacing: 10
            BillMark {
                iconName: Icons.unavailable
                tone: Tint.Danger
                title: page.bill.cancelled ? "This bill is cancelled. Both prints carry a large CANCELLED heading." : ""
            }
            OptionCard {
                iconName: Icons.receipt
                text: "Print bill"
                detail: page.bill.billHint
                onClicked: {
                    papers.accept()
                    page.bill.printBill()
                }
            }
            OptionCard {
                iconName: Icons.kitchen
                text: page.bill.kotLabel
                detail: page.bill.kotHint
                onClicked: {
                    papers.accept()
                    page.bill.printKots()
                }
            }
        }
    }
}
