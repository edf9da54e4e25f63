pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One batch from the kitchen: what was made, and what went into it. With a recipe only the quantity is typed.
SettingsForm {
    id: page
    required property string restaurantId
    property string itemId                   // what is made; empty: it is chosen here
    property StockItemController below: null // the page that it was opened from
    readonly property var made: batch.made
    readonly property bool hasItem: made.name !== undefined
    form: ProductionForm {
        id: batch
        restaurantId: page.restaurantId
        itemId: page.itemId
        onFinished: page.below?.refresh()
    }
    title: "Production"
    saveLabel: "Save production"
    canSave: !saving && hasItem
    SettingsCard {
        title: "Made"
        help: "Record a batch: what went in leaves stock, and what was made comes in at their cost."
        Box {
            Entry {
                enabled: page.itemId === "" && !page.saving
                text: page.made.name ?? "Choose an item"
                detail: page.made.detail ?? ""
                leads: page.itemId === ""
                ruled: false
                onClicked: batch.choose()
            }
        }
        QuantityField {
            width: parent.width
            height: 56
            visible: page.hasItem
            text: batch.draft.made
            unit: page.made.unit ?? ""
            label: "Quantity made"
            onChanged: text => batch.set("made", text)
        }
    }
    SettingsCard {
        visible: page.hasItem
        title: "Went in"
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: batch.noInputs; font: Type.smallText; color: Colors.muted }
        Box {
            visible: inputs.count > 0
            Repeater {
                id: inputs
                model: batch.inputs
                BatchLine {
                    required property string itemId
                    required line
                    removable: !page.saving
                    onChanged: quantity => batch.setQuantity(itemId, quantity)
                    onRemoved: batch.remove(itemId)
                }
            }
        }
        Button { width: parent.width; enabled: !page.saving; icon.name: Icons.add; text: "Add an item"; onClicked: batch.add() }
        TextButton { visible: batch.canUseRecipe; enabled: !page.saving; text: "Use the recipe"; onClicked: batch.useRecipe() }
        Item {
            width: parent.width
            height: cost.height
            visible: batch.cost !== ""
            Label { text: "Cost"; font: Type.strong }
            Column {
                id: cost
                anchors.right: parent.right
                Label { anchors.right: parent.right; text: batch.cost; font: Type.sheet }
                Caption { anchors.right: parent.right; text: batch.unitCost }
            }
        }
    }
    SettingsCard {
        visible: page.hasItem
        Box {
            visible: batch.canKeepRecipe
            SwitchRow { field: "keepsRecipe"; enabled: !page.saving; text: "Keep as the prep recipe"; help: "Next time, the inputs start from these, scaled to the quantity made." }
        }
        FormText { field: "note"; label: "Note"; optional: true; placeholderText: "Batch, who made it"; maximumLength: 200 }
    }
}
