import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Samples
import Tillora.Windows
import "../support/screens"

T.ApplicationWindow {
    width: 1100
    height: 700
    visible: true
    HomeBoard { id: board }
    function add(): void { dialog.createObject(place) }
    Component {
        id: dialog
        FormDialog {
            title: "New supplier"
            form: SupplierForm { restaurantId: board.restaurantId }
            WinField { field: "name"; label: "Name"; autofocus: true }
            WinField { field: "phone"; label: "Phone" }
        }
    }
    Loader {                             // once it is known
        id: place
        anchors.fill: parent
        focus: true
        active: board.restaurantId !== ""
        sourceComponent: SuppliersPage { restaurantId: board.restaurantId }
    }
}
