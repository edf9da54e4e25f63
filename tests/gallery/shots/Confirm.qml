import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    ConfirmDialog {
        visible: true
        title: "Cancel this bill?"
        message: "TK-1042 stays in the list, struck through. Its amount leaves today's sales, and the stock comes back."
        confirmLabel: "Cancel bill"
        cancelLabel: "Keep"
        danger: true
    }
    Toast {
        visible: true
        parent: (T.ApplicationWindow.window as T.ApplicationWindow).contentItem
        message: "Cart cleared"
        action: "Undo"
    }
}
