import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Windows
import "../../support/screens"

// A list with the form of a record beside it.
T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    HomeBoard { id: board }
    Loader {                             // once it is known
        id: place
        anchors.fill: parent
        focus: true
        active: board.restaurantId !== ""
        sourceComponent: SuppliersPage { restaurantId: board.restaurantId }
    }
    Component.onCompleted: (place.item as SuppliersPage).pages.open(Qt.resolvedUrl("../../support/screens/WinSupplierForm.qml"), {restaurantId: board.restaurantId, supplierId: "SUPDRY"})
}
