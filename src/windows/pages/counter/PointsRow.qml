import QtQuick
import Tillora.Kit
import Tillora.Windows

// Pays with the customer's points, and takes them off again.
Row {
    id: row
    required property CartPane cart
    readonly property var customer: cart.customer
    spacing: Space.tiny
    Icon {
        anchors.verticalCenter: parent.verticalCenter
        name: Icons.loyalty
        color: WinPalette.accentText
    }
    LinkButton {
        anchors.verticalCenter: parent.verticalCenter
        text: row.customer.points
        onClicked: row.cart.usePoints()
    }
    IconButton {
        anchors.verticalCenter: parent.verticalCenter
        visible: row.customer.usesPoints
        width: 24
        height: 24
        icon.name: Icons.close
        icon.width: 12
        text: "Remove points"
        onClicked: row.cart.removePoints()
    }
}
