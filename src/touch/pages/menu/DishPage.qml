pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Everything about one dish.
SettingsForm {
    id: page
    required property string restaurantId
    required property string dishId          // empty: a new one
    required property string categoryId      // of a new one
    readonly property bool isNew: dishId === ""
    readonly property var draft: record.draft
    readonly property bool listsPrices: record.priceList !== "" && !draft.priceAtBilling
    readonly property var examples: ["Half", "Full", "Family", "Bucket"]
    form: DishForm {
        id: record
        restaurantId: page.restaurantId
        dishId: page.dishId
        categoryId: page.categoryId
        hasPriceList: true
        hasCodes: true
    }
    title: isNew ? "New dish" : "Edit dish"
    saveLabel: isNew ? "Add dish" : "Save dish"
    canRemove: !isNew
    canSave: !saving && !picture.photo.busy

    function pickFrom(title: string, field: string, items: var): void {
        Routes.ask("PickDialog", {title, items, selected: draft[field]}, index => record.set(field, items[index].value))
    }

    FormScanner { onScanned: code => record.scan(code) }
    SettingsCard {
        title: "Details"
        Row {
            width: parent.width
            spacing: Space.large
            PhotoField {
                id: picture
                url: record.photo
                target: record.photoTarget
            }
            FormText {
                width: parent.width - picture.width - parent.spacing
                field: "name"
                label: "Dish name"
                placeholderText: "e.g. Paneer Tikka"
                autofocus: page.isNew
            }
        }
        FormField {
            label: "Food type"
            SegmentedTabs {
                field: "food"
                options: [{value: "v", text: "Veg"}, {value: "n", text: "Non-veg"}, {value: "e", text: "Egg"}]
                selected: page.draft.food || "v"
            }
        }
        Box {
            ValueRow {
                text: "Category"
                value: Array.from(record.categories).find(category => category.value === page.draft.category)?.text ?? "Choose"
                prompts: value === "Choose"
                onClicked: if (record.mayChooseCategory()) page.pickFrom("Choose category", "category", Array.from(record.categories))
            }
            ValueRow {
                visible: record.stations.length > 2
                text: "Kitchen station"
                value: record.stationName
                detail: record.ownStation ? "Only this dish" : "Same as category"
                onClicked: page.pickFrom("Kitchen station", "station", Array.from(record.stations))
            }
        }
        Box {
            SwitchRow { field: "active"; text: "In stock"; help: "Out of stock dishes can’t be added to bills" }
            SwitchRow {
                field: "onQrMenu"
                text: "Show on QR menu"
                help: record.categoryOffQr ? "Its category is hidden from the QR menu" : "Off hides it from guests; billing is not affected"
            }
            SwitchRow { field: "favourite"; text: "Favourite"; help: "Shown first when billing" }
        }
    }
    SettingsCard {
        title: "Price"
        Box {
            SwitchRow { field: "byWeight"; text: "Sell by weight or measure"; help: "Bill in kg, g, l or ml" }
            SwitchRow { field: "priceAtBilling"; text: "Price at billing"; help: "The cashier enters the price on each bill" }
        }
        FormField {
            visible: page.draft.byWeight
            label: "Sold per"
            SegmentedTabs { field: "unit"; options: Array.of("kg", "g", "l", "ml").map(unit => ({value: unit, text: unit})) }
        }
        FormText {
            visible: !page.listsPrices
            field: "price"
            label: page.draft.byWeight ? `Price per ${page.draft.unit}` : "Price"
            optional: page.draft.priceAtBilling
            placeholderText: page.draft.priceAtBilling ? "Suggested price" : "0"
            prefix: record.symbol
            hints: Qt.ImhFormattedNumbersOnly
            validator: NumberRule {}
        }
        FormField {
            id: prices
            visible: page.listsPrices
            field: "price"
            label: page.draft.byWeight ? `Prices per ${page.draft.unit}` : "Prices"
            Column {
                width: parent.width
                spacing: Space.small
                Repeater {
                    model: record.priceList === "" ? null : record.optionsOf(record.priceList)
                    OptionFields {
                        required property int index
                        dish: record
                        nameHint: `e.g. ${page.examples[index % 4]}`
                        removeLabel: "Remove price"
                        showsStock: record.hasItems
                        invalid: prices.error !== ""
                    }
                }
            }
        }
        TextButton {
            width: Math.min(implicitWidth, parent?.width ?? 0)
            visible: !page.draft.priceAtBilling
            icon.name: Icons.add
            text: page.listsPrices ? "Add price" : "Add another price (Half / Full, Small / Large)"
            onClicked: record.addPrice()
        }
        FormText {
            visible: page.listsPrices
            label: "Name for these prices"
            placeholderText: "Portion"
            help: "Shown when billing, like Portion or Size."
            text: record.priceListName
            onChanged: text => record.nameGroup(record.priceList, text)
        }
    }
    SettingsCard {
        title: "Add-ons and choices"
        help: `Extra choices added on top of the price, like Extra cheese +\u2060${record.symbol}30 or Boneless +\u2060${record.symbol}20. For Half / Full prices, use Add another price above.`
        Repeater {
            model: record.groups
            AddOnGroup { dish: record }
        }
        TextButton {
            icon.name: Icons.add
            text: "Add a group"
            onClicked: record.addGroup()
        }
    }
    SettingsCard {
        title: "Tax"
        Box {
            SwitchRow { field: "taxed"; text: "Tax on this dish" }
        }
        FormField {
            visible: page.draft.taxed
            label: "Price"
            SegmentedTabs { field: "inclusive"; options: [{value: false, text: "Plus tax"}, {value: true, text: "Includes tax"}] }
        }
        FormField {
            visible: page.draft.taxed
            label: "Tax rate"
            SegmentedTabs { field: "rate"; options: Array.of(5, 12, 18, 28).map(rate => ({value: rate, text: `${rate}%`})).concat([{value: 0, text: "Custom"}]) }
        }
        FormText {
            visible: page.draft.taxed && page.draft.rate === 0
            field: "customRate"
            label: "Custom rate"
            placeholderText: "e.g. 3"
            suffix: "%"
            hints: Qt.ImhFormattedNumbersOnly
            validator: NumberRule {}
        }
        FormText {
            visible: page.draft.taxed
            field: "hsn"
            label: "HSN / SAC code"
            placeholderText: "996331"
            help: "For GST returns. Leave empty for restaurant service (996331)."
            hints: Qt.ImhDigitsOnly
            validator: TextRule { characters: "0-9"; most: 8 }
        }
    }
    SettingsCard {
        title: "Stock used"
        help: page.draft.byWeight ? `Inventory used for every 1 ${page.draft.unit} sold, in each item's own unit.`
                                  : "Inventory used by every order of this dish, in each item's own unit. Options can add more."
        StockLinksEditor {
            links: record.stock
            each: page.draft.byWeight ? `per ${page.draft.unit}` : "per order"
        }
    }
    SettingsCard {
        title: "Barcodes"
        help: "For packed items like bottles or sweets. Scanning the code at billing adds this dish."
        Flow {
            width: parent.width
            visible: page.draft.barcodes.length > 0
            spacing: Space.small
            Repeater {
                model: page.draft.barcodes
                BarcodeChip {
                    required property string modelData
                    code: modelData
                    kind: record.kindOf(modelData)
                    removable: true
                    onRemoved: record.removeCode(modelData)
                }
            }
        }
        FormField {
            id: codes
            visible: !record.full
            field: "code"
            label: page.draft.barcodes.length > 0 ? "Add another barcode" : "Scan or type a barcode"
            Row {
                width: parent.width
                spacing: Space.small
                TextField {
                    width: parent.width - add.width - parent.spacing
                    label: "Barcode"
                    icon: Icons.barcode
                    maximumLength: 400
                    text: page.draft.code
                    onTextEdited: record.set("code", text)
                    onAccepted: record.addCodes()        // the next scan finds the focus still here
                }
                Button {
                    id: add
                    height: Size.field
                    enabled: page.draft.code.trim() !== ""
                    text: "Add"
                    onClicked: record.addCodes()
                }
            }
        }
        Caption {
            width: parent.width
            visible: record.full && text !== ""
            wrapMode: Text.Wrap
            text: codes.error
            color: Colors.danger
        }
        Caption {
            width: parent.width
            wrapMode: Text.Wrap
            text: record.full ? "This dish has the most barcodes it can (10)." : "A dish can have up to 10, for each pack size or brand."
        }
        FormText {
            visible: page.draft.byWeight
            field: "plu"
            label: "Scale item code (PLU)"
            optional: true
            placeholderText: "e.g. 101"
            help: "The item number on your label-printing scale. Its labels then add this dish with the weight on them."
            hints: Qt.ImhDigitsOnly
            validator: TextRule { characters: "0-9"; most: 6 }
        }
    }
}
