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
            onAccepted: find()
            Keys.onDownPressed: list.go(0)

            // Whoever has searched means what was found; the next word replaces this one.
            function find(): void {
                if (text === "" || dialog.form.hasTicked())
                    return dialog.confirmed()
                if (list.count === 1) {
                    dialog.form.toggle(0)
                    selectAll()
                } else {
                    list.go(0)
                }
            }
        }
        DishTicks {
            id: list
            width: parent.width
            height: Math.min(480, (dialog.window?.height ?? 720) - 240)      // stays the same while somebody searches
            question: dialog.form
        }
    }
}
