import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// At the end of the counter's first line: saved carts, and what is wrong with a printer or the cloud.
Row {
    id: icons
    required property HomeBoard board
    required property BillingGate gate
    readonly property var cloud: board.cloud
    onVisibleChanged: if (visible) board.checkPrinters()       // somebody may have mended one meanwhile
    TillChip { gate: icons.gate }
    IconButton {
        visible: icons.board.savedCarts > 0
        icon.name: Icons.saved
        ink: "white"
        text: `Saved carts · ${icons.board.savedCarts}`
        count: icons.board.savedCarts
        onClicked: icons.board.openSavedCarts()
    }
    IconButton {
        visible: icons.board.printerProblem !== ""
        icon.name: Icons.printer
        ink: "#ff8a80"
        text: icons.board.printerProblem
        onClicked: {
            icons.board.tellOfPrinters()
            Navigation.push("PrintersPage", {restaurantId: icons.board.restaurantId})
        }
    }
    IconButton {
        icon.name: icons.cloud.icon ?? Icons.synced
        ink: icons.cloud.tone === Tint.Danger ? "#ff8a80" : icons.cloud.tone === Tint.Warning ? "#e6a100" : "#d5efe0"
        text: icons.cloud.text ?? ""
        onClicked: icons.board.syncNow()
    }
}
