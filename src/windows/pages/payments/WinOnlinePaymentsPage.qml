pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What guests paid online, and what of it has to go back to them.
FocusScope {
    id: page
    required property string restaurantId
    property OnlinePaymentsController online: OnlinePaymentsController {
        restaurantId: page.restaurantId
        onBillWanted: billId => (page.T.StackView.view as PageStack).open("WinBillDetailPage", {billId})
    }
    WinBoard {
        anchors.fill: parent
        focus: true
        maximumWidth: 840
        title: "Online payments"
        actions: IconButton { icon.name: Icons.refresh; text: "Refresh"; onClicked: page.online.history.refresh() }
        RowsCard {
            visible: !page.online.isEmpty
            Repeater {
                model: page.online.payments
                RecordRow {
                    required property var model
                    title: model.title
                    badge: model.state
                    tone: model.tone
                    detail: `${model.note}\n${model.detail}`
                    detailLines: 8                           // when it has to go back, why and how much
                    amount: model.amount
                    enabled: model.billId !== ""
                    onClicked: page.online.openBill(model.payId)
                }
            }
        }
        HistoryFoot {
            history: page.online.history
            whyEmpty: page.online.isEmpty && !history.loading && history.error === "" ? "No online payments yet." : ""
            more: "Show older"
        }
    }
}
