import QtQuick
import Tillora.Samples
import Tillora.Windows

// One supplier.
WinFormFrame {
    id: page
    required property string restaurantId
    required property string supplierId
    readonly property bool isNew: supplierId === ""
    form: SupplierForm {
        id: supplier
        restaurantId: page.restaurantId
        supplierId: page.supplierId
    }
    title: isNew ? "New supplier" : "Edit supplier"
    saveLabel: isNew ? "Add supplier" : "Save supplier"
    canRemove: !isNew

    WinField { field: "name"; label: "Name"; autofocus: page.isNew }
    WinField { field: "phone"; label: "Phone"; optional: true }
    WinLabeled {
        label: "Payment terms"
        WinChips { field: "termsDays"; options: supplier.terms }
    }
    WinFormSection {
        title: "Purchases"
        WinSwitchRow { field: "offered"; title: "Offer for new purchases" }
    }
}
