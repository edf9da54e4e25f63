import QtQuick
import Tillora.Windows

// The desktop's purchases:  PurchasesWindow { steps: ["click Received"] }
ShellWindow {
    property bool isOpen: false
    place: "menu"
    onShown: {
        if (!isOpen)
            WinShellScope.opened("menu", "WinPurchasesPage", {})
        isOpen = true
    }
}
