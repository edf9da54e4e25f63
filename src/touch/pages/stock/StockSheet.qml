pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Stock that came, was thrown away or was counted. What it comes to shows above the button before it is saved.
FormSheet {
    id: sheet
    required property string restaurantId
    required property string itemId
    required property int action             // StockForm.Action
    form: StockForm {
        id: stock
        restaurantId: sheet.restaurantId
        itemId: sheet.itemId
        action: sheet.action
    }
    title: stock.title
    subtitle: stock.help
    saveLabel: stock.saveLabel
    danger: !stock.adds && !stock.counts
    leading: SegmentedTabs {
        plain: true
        options: stock.actions
        selected: stock.draft.action
        onChanged: action => stock.set("action", action)
    }
    pinned: Item {
        width: parent.width
        height: 40
        Label { height: 32; visible: sum.text !== ""; text: stock.counts ? "Difference" : "New stock"; color: Colors.inkSoft }
        Label { id: sum; anchors.right: parent.right; height: 32; text: stock.preview; font: Type.strong }
    }
    Column {
        width: parent.width
        spacing: Space.large
        Row {
            id: fields
            width: parent.width
            spacing: Space.medium
            FormText {
                width: stock.adds ? (fields.width - 12) / 2 : fields.width
                field: "quantity"
                label: stock.counts ? "Counted quantity" : "Quantity"
                placeholderText: "0"
                suffix: stock.unit
                hints: Qt.ImhFormattedNumbersOnly
                validator: NumberRule { decimals: 3 }
                autofocus: true
            }
            FormText {
                width: (fields.width - 12) / 2
                visible: stock.adds
                field: "cost"
                label: `Cost per ${stock.unit}`
                prefix: stock.symbol
                hints: Qt.ImhFormattedNumbersOnly
                validator: NumberRule {}
            }
        }
        Chips {
            visible: stock.adds
            options: stock.quick
            selected: stock.draft.quantity
            onChanged: quantity => stock.set("quantity", quantity)
        }
        FormField {
            visible: sheet.danger
            label: "Reason"
            Flow {
                width: parent.width
                spacing: Space.small
                Repeater {
                    model: stock.reasons
                    Chip {
                        required property var modelData
                        text: modelData.text
                        chosen: modelData.value === stock.draft.reason
                        onClicked: stock.set("reason", modelData.value)
                    }
                }
            }
        }
        FormText { field: "note"; label: "Note"; placeholderText: stock.adds ? "e.g. Bill 4521" : "" }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: stock.remark }
    }
}
