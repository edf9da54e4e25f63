import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Windows
import "../support/screens"

T.ApplicationWindow {
    width: 1100
    height: 700
    visible: true
    HomeBoard { id: board }
    Loader {                             // once it is known
        id: place
        anchors.fill: parent
        focus: true
        active: board.restaurantId !== ""
        sourceComponent: SuppliersPage { restaurantId: board.restaurantId }
    }
}
