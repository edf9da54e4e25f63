pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What guests ask for from their tables: orders to accept, and a waiter.
WinSection {
    id: section
    required property DeskBoard board
    title: "QR orders"
    subtitle: board.waitingOrders > 0 ? `${board.waitingOrders} waiting` : ""
    margin: Space.small
    trailing: Button {
        visible: section.board.waitingOrders > 0
        text: "Review"
        onClicked: section.board.reviewOrders()
    }
    InfoBar {
        x: Space.small
        width: parent.width - 2 * x
        visible: message !== ""
        tone: Tint.Warning
        title: "Waiter called"
        message: section.board.waiterCalls
        action: "See tables"
        onActed: WinShellScope.controller?.go("tables")
    }
    Repeater {
        model: section.board.guests
        GuestOrder { onClicked: section.board.reviewOrders() }
    }
    WinEmpty {
        width: parent.width
        visible: section.board.waitingOrders === 0 && section.board.waiterCalls === ""
        icon: Icons.qr
        title: section.board.fetching ? "Fetching QR orders…" : "No QR orders waiting"
        message: "Orders guests place from a table QR appear here."
    }
}
