import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A saved bill as a page of its own.
Item {
    id: page
    required property string restaurantId
    required property string billId
    property BillController bill: BillController {
        restaurantId: page.restaurantId
        billId: page.billId
        onEditing: start => (page.T.StackView.view as PageStack).open("WinCounterPage", {start})
    }
    ScrollPane {
        anchors.fill: parent
        visible: page.bill.isThere
        margin: 36
        above: 28
        below: 36
        maximumWidth: 760
        spacing: Space.medium
        Flow {
            width: parent.width
            spacing: Space.medium
            Label {
                text: page.bill.number
                font: Type.figure
                Accessible.role: Accessible.Heading
            }
            BillBadges {
                topPadding: 7
                bill: page.bill
            }
        }
        BillCommands {
            x: -inset
            width: parent.width + 2 * inset
            bill: page.bill
        }
        WinCard {
            id: card
            width: parent.width
            padding: Space.page
            contentItem: BillBody {
                width: card.availableWidth
                bill: page.bill
                onCustomerWanted: (page.T.StackView.view as PageStack).open("WinCustomerPage", {customerId: page.bill.customerId})
            }
        }
    }
    WinEmpty {
        anchors.fill: parent
        visible: page.bill.isMissing
        icon: Icons.receipt
        title: "Bill not found"
        message: "This bill is not on this device. Open its day in Orders to load it."
    }
}
