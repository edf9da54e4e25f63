import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// One customer as a page of its own, such as from their bill; their form opens in its place.
FocusScope {
    id: page
    required property string restaurantId
    required property string customerId
    readonly property PageStack stack: T.StackView.view as PageStack
    readonly property alias pages: both
    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        beside: false
        onFinished: result => {
            if (result === null)             // deleted
                page.stack.leave()
        }
        CustomerPane {
            anchors.fill: parent
            focus: true
            wide: true
            restaurantId: page.restaurantId
            customerId: page.customerId
            onFinished: result => both.open("WinCustomerForm", {restaurantId, customerId: result.edit})
            onPageWanted: (name, properties) => page.stack.open(name, properties)
        }
    }
}
