import QtQuick
import Tillora.Kit
import Tillora.Windows

// Any number of the menu's dishes.
Dialog {
    id: dialog
    required property DishesQuestion form
    title: "Choose dishes"
    maximumWidth: 440
    confirmLabel: `Done (${form.count})`
    onConfirmed: form.done()
    Column {
        width: dialog.availableWidth
        spacing: Space.small
        Keys.onUpPressed: search.forceActiveFocus()
        WinSearchBox {
            id: search
            width: parent.width
            focus: true
            placeholderText: "Search dishes"
            onChanged: text => dialog.form.search(text)
            onAccepted: dialog.confirmed()
            Keys.onDownPressed: list.go(0)
        }
        DishTicks {
            id: list
            width: parent.width
            height: Math.min(480, (dialog.window?.height ?? 720) - 240)      // stays the same while somebody searches
            question: dialog.form
        }
    }
}
