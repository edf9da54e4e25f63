import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Touch

// A phone or tablet on which a supplier is edited.
T.ApplicationWindow {
    visible: true
    HomeBoard { id: board }
    TouchFrame {
        anchors.fill: parent
        first: Component { Shell {} }
    }
    function edit(supplierId: string): void {
        Navigation.pushed(Qt.resolvedUrl("../support/screens/TouchSupplierPage.qml"), {restaurantId: board.restaurantId, supplierId})
    }
}
