import QtQuick
import Tillora.Pages
import Tillora.Touch

// A customer, new or known.
SettingsForm {
    id: page
    required property string restaurantId
    property string customerId
    form: CustomerRecordForm {
        id: customer
        restaurantId: page.restaurantId
        customerId: page.customerId
        onFinished: result => {
            if (!result)                     // deleted: their page below goes, too
                Navigation.pop()
        }
    }
    title: customerId === "" ? "New customer" : "Edit customer"
    saveLabel: customerId === "" ? "Add customer" : "Save"
    canRemove: customer.canRemove
    CustomerFields { customer: customer }
}
