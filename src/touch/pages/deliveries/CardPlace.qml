pragma ComponentBehavior: Bound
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
    Repeater {
        model: place.near && place.web ? 1 : 0
        WebOrderCard { card: place.card; board: place.board; onHeightChanged: place.implicitHeight = height }
    }
    Repeater {
        model: place.near && !place.web ? 1 : 0
        DeliveryTicket { card: place.card; board: place.board; onHeightChanged: place.implicitHeight = height }
    }
}
