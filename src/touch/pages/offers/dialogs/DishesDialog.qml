import Tillora.Kit
import Tillora.Touch

// Any number of the menu's dishes.
Sheet {
    id: dialog
    required property DishesQuestion form
    title: "Choose dishes"
    full: true
    actions: TextButton {
        text: `Done (${dialog.form.count})`
        onClicked: dialog.form.done()
    }
    leading: TextField {
        width: parent?.width ?? 0
        label: "Search dishes"
        placeholderText: label
        icon: Icons.search
        clearLabel: "Clear search"
        onTextEdited: dialog.form.search(text)
    }
    list: DishTicks { question: dialog.form }
}
