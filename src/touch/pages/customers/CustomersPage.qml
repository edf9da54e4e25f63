import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Everybody the restaurant knows by name.
Page {
    id: page
    required property string restaurantId
    property bool startsOnDue: false         // with those who owe
    property CustomersController customers: CustomersController { restaurantId: page.restaurantId; startsOnDue: page.startsOnDue }
    title: "Customers"
    CustomerList {
        width: parent.width
        height: foot.y
        customers: page.customers
        restaurantId: page.restaurantId
    }
    ActionBar {
        id: foot
        Button {
            width: parent.width
            main: true
            icon.name: Icons.addCustomer
            text: "Add customer"
            onClicked: if (page.customers.mayAdd()) Navigation.push("CustomerFormPage", {restaurantId: page.restaurantId})
        }
    }
}
