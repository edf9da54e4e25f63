import Tillora.Kit
import Tillora.Touch

// Any number of the menu's dishes.
Sheet {
    id: dialog
    required property DishesQuestion form
    readonly property int count: form.count
    property bool ticked: false              // by hand: a slip beside the sheet must not undo it
    title: "Choose dishes"
    full: true
    unsaved: ticked
    onCountChanged: ticked = visible
    actions: TextButton {
        text: `Done (${dialog.count})`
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
