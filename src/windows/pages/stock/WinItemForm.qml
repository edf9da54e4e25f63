import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A stock item: what it is called and counted in, what it costs, when somebody should hear about it.
WinFormFrame {
    id: frame
    required property string restaurantId
    required property string itemId          // empty: a new one
    readonly property bool isNew: itemId === ""
    form: ItemForm {
        id: item
        restaurantId: frame.restaurantId
        itemId: frame.itemId
    }
    title: isNew ? "New item" : "Edit item"
    saveLabel: isNew ? "Add item" : "Save item"
    canRemove: !isNew
    onSubmitted: if (!busy) item.save()
    WinField { field: "name"; label: "Item name"; placeholderText: "e.g. Cheese"; autofocus: frame.isNew }
    WinLabeled {
        label: "Unit"
        WinChips { visible: frame.isNew; field: "unit"; options: item.units }
        Label { width: parent.width; visible: !frame.isNew; wrapMode: Text.Wrap; text: item.fixedUnit; color: WinPalette.textSecondary }
    }
    WinFormSection {
        title: "Stock"
        FieldPair {
            WinAmountField { field: "cost"; label: `Cost per ${item.draft.unit}`; optional: true; placeholderText: "0"; prefix: item.symbol }
            WinAmountField { field: "opening"; visible: frame.isNew; label: "Opening stock"; optional: true; decimals: 3; placeholderText: "0"; suffix: item.draft.unit }
        }
        FieldPair {
            WinAmountField { field: "lowAt"; label: "Low stock alert at"; optional: true; decimals: 3; placeholderText: "Off"; suffix: item.draft.unit; help: "We’ll flag it and suggest how much to buy." }
            WinLabeled {
                label: "Expiry date"
                DayField { field: "expiry"; width: parent.width; label: "Expiry date"; placeholderText: "None"; calendar: Calendar { first: item.firstExpiry; last: item.lastExpiry } }
                LinkButton { visible: item.draft.expiry > 0; topPadding: Space.tiny; text: "Clear expiry date"; onClicked: item.set("expiry", 0) }
            }
        }
    }
    WinFormSection {
        title: "Supplier"
        subtitle: "Optional. Used for purchase orders."
        Button { visible: item.suppliers.length === 0; icon.name: Icons.add; text: "Add supplier"; onClicked: item.addSupplier() }
        WinSelect { visible: item.suppliers.length > 0; field: "supplier"; label: "Supplier"; options: item.suppliers; placeholderText: "No supplier" }
    }
}
