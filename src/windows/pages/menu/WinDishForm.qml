pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Everything about one dish.
WinFormFrame {
    id: page
    required property string restaurantId
    required property string dishId      // empty: a new one
    required property string categoryId  // of a new one
    readonly property bool isNew: dishId === ""
    readonly property var draft: record.draft
    readonly property string each: draft.byWeight ? `per ${draft.unit}` : "per order"
    form: DishForm {
        id: record
        restaurantId: page.restaurantId
        dishId: page.dishId
        categoryId: page.categoryId
    }
    title: isNew ? "New dish" : "Edit dish"
    saveLabel: isNew ? "Add dish" : "Save dish"
    canRemove: !isNew
    busy: record.saving || picture.photo.busy

    Component { id: stockDialog; OptionStockDialog {} }
    FormScanner { onScanned: code => record.scan(code) }
    Row {
        width: parent.width
        spacing: Space.large
        WinPhotoField {
            id: picture
            url: record.photo
            target: record.photoTarget
        }
        Column {
            width: parent.width - picture.width - parent.spacing
            spacing: Space.medium
            WinField {
                field: "name"
                label: "Dish name"
                placeholderText: "e.g. Paneer Tikka"
                autofocus: page.isNew
            }
            WinLabeled {
                label: "Food type"
                WinChips { field: "food"; options: [{value: "v", text: "Veg"}, {value: "n", text: "Non-veg"}, {value: "e", text: "Egg"}] }
            }
        }
    }
    WinSelect {
        visible: record.categories.length > 0
        field: "category"
        label: "Category"
        options: record.categories
    }
    WinLabeled {
        visible: record.categories.length === 0
        label: "Category"
        Button { text: "Choose"; onClicked: record.mayChooseCategory() }
    }
    WinSelect {
        visible: record.stations.length > 2
        field: "station"
        label: "Kitchen station"
        options: record.stations
        value: record.ownStation ? page.draft.station : ""
        help: record.ownStation ? "Only this dish" : "Same as category"
    }
    WinSwitchRow { field: "active"; title: "In stock"; subtitle: "Out of stock dishes can’t be added to bills" }
    WinSwitchRow {
        field: "onQrMenu"
        title: "Show on QR menu"
        subtitle: record.categoryOffQr ? "Its category is hidden from the QR menu" : "Off hides it from guests; billing is not affected"
    }
    WinSwitchRow { field: "favourite"; title: "Favourite"; subtitle: "Shown first when billing" }

    WinFormSection {
        title: "Price"
        WinSwitchRow { field: "byWeight"; title: "Sell by weight or measure"; subtitle: "Bill in kg, g, l or ml" }
        WinSwitchRow { field: "priceAtBilling"; title: "Price at billing"; subtitle: "The cashier enters the price on each bill" }
        WinLabeled {
            visible: page.draft.byWeight
            label: "Sold per"
            WinChips { field: "unit"; options: Array.of("kg", "g", "l", "ml").map(unit => ({value: unit, text: unit})) }
        }
        WinAmountField {
            field: "price"
            label: page.draft.byWeight ? `Price per ${page.draft.unit}` : "Price"
            optional: page.draft.priceAtBilling || record.bySize
            placeholderText: page.draft.priceAtBilling ? "Suggested price" : record.bySize ? `Set by ${record.firstGroupName || "the first group"}` : "0"
            prefix: record.symbol
        }
    }
    WinFormSection {
        title: "Variants"
        subtitle: record.bySize ? `With no dish price, the first group is required and its options hold the price (Small ${record.symbol}80, Large ${record.symbol}150). Other groups add on top.`
                              : `Options add their price on top of the dish price (Extra cheese +${record.symbol}30). Leave the dish price empty to price by size instead.`
        trailing: LinkButton { text: "Add variant group"; onClicked: record.addGroup() }
        Repeater {
            model: record.groups
            DishGroupCard {
                dish: record
                onStockWanted: optionId => {
                    record.editStock(optionId)
                    stockDialog.createObject(page, {dish: record})
                }
            }
        }
    }
    WinFormSection {
        title: "Stock used"
        subtitle: page.draft.byWeight ? `Inventory used for every 1 ${page.draft.unit} sold, in each item's own unit.`
                                      : "Inventory used by every order of this dish, in each item's own unit. Options can add more."
        WinStockLinksEditor {
            links: record.stock
            each: page.each
        }
    }
    WinFormSection {
        title: "Tax"
        WinSwitchRow { field: "taxed"; title: "Tax on this dish" }
        WinLabeled {
            visible: page.draft.taxed
            label: "Price"
            WinChips { field: "inclusive"; options: [{value: false, text: "Plus tax"}, {value: true, text: "Includes tax"}] }
        }
        WinLabeled {
            visible: page.draft.taxed
            label: "Tax rate"
            WinChips { field: "rate"; options: Array.of(5, 12, 18, 28).map(rate => ({value: rate, text: `${rate}%`})).concat([{value: 0, text: "Custom"}]) }
        }
        WinAmountField {
            visible: page.draft.taxed && page.draft.rate === 0
            field: "customRate"
            label: "Custom rate"
            placeholderText: "e.g. 3"
            suffix: "%"
        }
        WinField {
            visible: page.draft.taxed
            field: "hsn"
            label: "HSN / SAC code"
            placeholderText: "996331"
            help: "For GST returns. Leave empty for restaurant service (996331)."
            validator: TextRule { characters: "0-9"; most: 8 }
        }
    }
}
