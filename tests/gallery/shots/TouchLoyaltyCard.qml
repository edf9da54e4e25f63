// After a month: the points and wallets of two guests.
import QtQuick
import Tillora.Pages
import Tillora.Touch
import ".."

TouchCanvas {
    HomeBoard { id: board }
    Page {
        anchors.fill: parent
        title: "Guests"
        tinted: true
        ScrollPane {
            anchors.fill: parent
            spacing: 10
            Repeater {
                model: board.restaurantId === "" ? 0 : ["CUS001", "CUS005"]
                LoyaltyCard {
                    required property string modelData
                    restaurantId: board.restaurantId
                    customerId: modelData
                }
            }
        }
    }
}
