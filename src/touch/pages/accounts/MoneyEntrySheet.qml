import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Money that comes or goes without a bill, or moves between two accounts. The number is typed first; what else it needs is mostly right already.
FormSheet {
    id: sheet
    required property string restaurantId
    required property int mode               // MoneyEntryForm.Mode
    property string accountId                // empty: cash
    form: MoneyEntryForm {
        id: entry
        restaurantId: sheet.restaurantId
        mode: sheet.mode
        accountId: sheet.accountId
    }
    title: entry.title
    saveLabel: entry.saveLabel
    Column {
        width: parent.width
        spacing: Space.large
        SumField { field: "amount"; autofocus: true; focus: true; prefix: entry.symbol }
        Box {
            PickRow {
                field: "accountId"
                text: entry.accountLabel
                title: entry.moves ? "From account" : "Account"
                options: entry.accounts
                value: entry.accountName || placeholderText
                prompts: entry.accountName === ""
            }
            PickRow { visible: entry.moves; field: "toId"; text: "To"; title: "To account"; options: entry.targets }
        }
        FormText { field: "note"; label: "Note"; optional: true; placeholderText: entry.noteHint; maximumLength: 80 }
    }
}
