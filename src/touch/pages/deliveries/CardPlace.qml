import QtQuick
import Tillora.Pages

// The place of a card on the board, and while it is near what somebody sees, the card itself.
Item {
    id: place
    required property var card               // of a DeliveriesController
    required property DeliveriesController board
    property bool web: false                 // an order from the website
    property bool near: false
    implicitWidth: parent?.width ?? 0
    implicitHeight: 180                      // until it is known
    Loader {
        width: place.width
        active: place.near
        sourceComponent: place.web ? order : delivery
        onHeightChanged: if (item) place.implicitHeight = height
    }
    Component { id: order; WebOrderCard { card: place.card; board: place.board } }
    Component { id: delivery; DeliveryTicket { card: place.card; board: place.board } }
}
