pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// A stock item: what it is called and counted in, what it costs, when somebody should hear about it.
SettingsForm {
    id: page
    required property string restaurantId
    property string itemId                   // empty: a new one
    readonly property bool isNew: itemId === ""
    form: ItemForm {
        id: item
        restaurantId: page.restaurantId
        itemId: page.itemId
        onFinished: result => {
            if (!result)                     // deleted: its page below goes, too
                Navigation.pop()
        }
    }
    title: isNew ? "New item" : "Edit item"
    saveLabel: isNew ? "Add item" : "Save item"
    canRemove: !isNew
    component Amount: FormText {
        id: amount
        property int decimals: 3
        hints: Qt.ImhFormattedNumbersOnly
        validator: NumberRule { decimals: amount.decimals }
    }
    SettingsCard {
        title: "Details"
        FormText { field: "name"; label: "Item name"; placeholderText: "e.g. Cheese"; hints: Qt.ImhNone; autofocus: page.isNew }
        FormField {
            label: "Unit"
            Flow {
                width: parent.width
                visible: page.isNew
                spacing: Space.small
                Repeater {
                    model: item.units
                    Chip {
                        required property var modelData
                        width: Math.max(implicitWidth, Size.target)
                        text: modelData.text
                        chosen: modelData.value === item.draft.unit
                        onClicked: item.set("unit", modelData.value)
                    }
                }
            }
            Label { width: parent.width; visible: !page.isNew; wrapMode: Text.Wrap; text: item.fixedUnit; font: Type.smallText; color: Colors.muted }
        }
    }
    SettingsCard {
        title: "Stock"
        Amount { visible: page.isNew; field: "opening"; label: "Opening stock"; placeholderText: "0"; suffix: item.draft.unit }
        Amount { field: "cost"; label: `Cost per ${item.draft.unit}`; decimals: 2; placeholderText: "0"; prefix: item.symbol }
        Amount { field: "lowAt"; label: "Low stock alert at"; placeholderText: "Off"; suffix: item.draft.unit; help: "We’ll flag it and suggest how much to buy." }
        Box {
            ValueRow { text: "Expiry date"; value: item.expiry || "None"; prompts: item.expiry === ""; onClicked: item.pickExpiry() }
        }
        TextButton { visible: item.expiry !== ""; text: "Clear expiry date"; onClicked: item.set("expiry", 0) }
    }
    SettingsCard {
        title: "Supplier"
        help: "Optional. Used for purchase orders."
        Button { width: parent.width; visible: item.suppliers.length === 0; icon.name: Icons.add; text: "Add supplier"; onClicked: item.addSupplier() }
        Box {
            visible: item.suppliers.length > 0
            PickRow { field: "supplier"; text: "Supplier"; options: item.suppliers; placeholderText: "None" }
        }
    }
}
