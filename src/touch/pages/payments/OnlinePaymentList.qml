pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

ScrollPane {
    id: list
    required property OnlinePaymentsController controller
    readonly property PagedHistory history: controller.history
    margin: Fit.margin(width)
    above: Space.medium
    below: Space.large
    spacing: Space.medium
    interactive: true
    boundsBehavior: Flickable.DragOverBounds
    flickableDirection: Flickable.VerticalFlick
    onDraggingChanged: if (!dragging && verticalOvershoot < -70) history.refresh()
    Box {
        visible: !list.controller.isEmpty
        Repeater {
            model: list.controller.payments
            RecordEntry {
                required property string payId
                required property string billId
                required property string title
                required property string state
                required note
                required detail
                required amount
                required tone
                text: title
                tag: state
                noteLines: 8                 // when it has to go back, why and how much
                enabled: billId !== ""
                onClicked: list.controller.openBill(payId)
            }
        }
    }
    EmptyState {
        visible: list.controller.isEmpty && !list.history.loading && list.history.error === ""
        icon: Icons.card
        title: "No online payments yet."
    }
    HistoryFoot { history: list.history; whyEmpty: ""; more: "Show older" }
}
