import Tillora.Pages
import Tillora.Touch

// A table with guests in a list.
OrderEntry {
    required property string tableId
    required property string title
    required property string due
    name: title
    kind: OrderBadge.DineIn
    amount: due
    leads: String(Navigation.fileOf("TablePage")) !== ""
}
