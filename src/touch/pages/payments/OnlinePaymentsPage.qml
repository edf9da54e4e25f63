import QtQuick
import Tillora.Pages
import Tillora.Touch

// What guests paid online, and for the owner the gateway it comes through. Payments come first: they are looked at each day, the keys once.
Page {
    id: page
    required property string restaurantId
    property string view: "payments"
    readonly property OnlinePaymentsController controller: OnlinePaymentsController {
        restaurantId: page.restaurantId
        onBillWanted: billId => Navigation.push("BillDetailPage", {restaurantId: page.restaurantId, billId})
    }
    title: "Online payments"
    tinted: true
    unsaved: setup.unsaved

    Rectangle {
        id: head
        width: parent.width
        height: visible ? tabs.height + 20 : 0
        visible: page.controller.canSetUp
        color: Colors.surface
        SegmentedTabs {
            id: tabs
            x: Fit.margin(parent.width)
            y: 8
            width: parent.width - 2 * x
            plain: true
            options: [{value: "payments", text: "Payments"}, {value: "setup", text: "Setup"}]
            selected: page.view
            onChanged: view => page.view = view
        }
        Divider { anchors.bottom: parent.bottom; color: Colors.line }
    }
    OnlinePaymentList {
        anchors { top: head.bottom; bottom: parent.bottom }
        width: parent.width
        visible: page.view === "payments"
        controller: page.controller
    }
    GatewaySetup {
        id: setup
        anchors { top: head.bottom; bottom: parent.bottom }
        width: parent.width
        visible: page.view === "setup"
        restaurantId: page.restaurantId
    }
}
