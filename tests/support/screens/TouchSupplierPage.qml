import QtQuick
import Tillora.Samples
import Tillora.Touch

// One supplier, on a phone or tablet.
SettingsForm {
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

    SettingsCard {
        FormText { field: "name"; label: "Name"; autofocus: page.isNew }
        FormText { field: "phone"; label: "Phone"; optional: true; hints: Qt.ImhDialableCharactersOnly }
        Box {
            PickRow { field: "termsDays"; text: "Payment terms"; options: supplier.terms }
            SwitchRow { field: "offered"; text: "Offer for new purchases" }
        }
    }
}
