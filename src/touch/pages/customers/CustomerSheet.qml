import Tillora.Pages
import Tillora.Touch

// A new customer, added while a bill waits for them.
FormSheet {
    id: sheet
    required property string restaurantId
    property string firstText                // that they were searched by
    form: CustomerRecordForm {
        id: customer
        restaurantId: sheet.restaurantId
        firstText: sheet.firstText
    }
    title: "New customer"
    saveLabel: "Add customer"
    full: true
    padded: false
    CustomerFields { customer: customer }
}
