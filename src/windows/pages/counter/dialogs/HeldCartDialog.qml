pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The saved carts: one click goes on with a bill.
Dialog {
    id: dialog
    required property HeldCartForm form
    maximumWidth: 600
    maximumHeight: 700
    title: list.count === 0 ? "Saved carts" : `Saved carts · ${list.count}`
    confirmLabel: ""
    cancelLabel: "Close"
    onAboutToShow: list.go(0)

    Column {
        id: body
        width: dialog.availableWidth
        spacing: 10
        Caption {
            id: about
            width: parent.width
            wrapMode: Text.Wrap
            text: dialog.form.about
        }
        WinEmpty {
            width: parent.width
            visible: list.count === 0
            icon: Icons.savedCarts
            title: "No saved carts"
            message: "On New bill, click the bookmark to save a cart for later."
        }
        EntryList {
            id: list
            width: parent.width
            height: Math.min(contentHeight, Math.min((dialog.window?.height ?? 0) - 2 * Space.page, dialog.maximumHeight) - 180)
            visible: count > 0
            focus: true
            model: dialog.form.carts
            onCountChanged: if (activeFocus) go(currentIndex)
            delegate: HeldCartEntry {
                onClicked: dialog.form.pick(cartId)
                onRemoved: dialog.form.remove(cartId)
            }
        }
    }
}
