import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Asks for a dish that is not on the menu: name, price, Enter.
Dialog {
    id: dialog
    required property QuickDishForm form
    property int type: form.types[0].value
    property bool keep: false
    property string category: form.firstCategory
    maximumWidth: 480
    title: "Quick dish"
    confirmLabel: form.addLabel(price.text)
    canConfirm: form.accepts(name.text, price.text)
    onConfirmed: form.add(name.text, price.text, type, keep, category)
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        DishScanner { onScanned: dialog.form.refuseDish() }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: "Add a dish that is not on the menu to this bill."
            color: WinPalette.textSecondary
        }
        WinField {
            id: name
            label: "Dish name"
            maximumLength: 80
            autofocus: true
            onSubmitted: name.text.trim() !== "" && price.text === "" ? price.forceActiveFocus() : dialog.confirmed()
        }
        RowLayout {
            width: parent.width
            spacing: Space.medium
            WinLabeled {
                Layout.fillWidth: true
                label: "Price"
                AmountField {
                    id: price
                    width: parent.width
                    label: "Price"
                    prefix: dialog.form.symbol
                    onAccepted: dialog.confirmed()
                }
            }
            Column {
                spacing: Space.tiny
                Label { text: "Food type" }
                WinSegmented {
                    height: Space.control
                    bar: false
                    segments: dialog.form.types
                    selected: dialog.type
                    onChanged: value => dialog.type = value
                }
            }
        }
        WinSwitchRow {
            visible: dialog.form.canKeep
            title: "Add to menu"
            subtitle: "Keep this dish for future bills."
            value: dialog.keep
            onChanged: value => dialog.keep = value
        }
        WinLabeled {
            visible: dialog.keep && dialog.form.categories.length > 0
            label: "Category"
            Select {
                width: parent.width
                label: "Category"
                model: dialog.form.categories
                value: dialog.category
                onChanged: value => dialog.category = value
                onSubmitted: dialog.confirmed()
            }
        }
    }
}
