import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Whether tax is held back when suppliers are paid.
FormSheet {
    id: sheet
    required property string restaurantId
    form: TdsSettingsForm { id: tds; restaurantId: sheet.restaurantId }
    title: "TDS on supplier payments"
    subtitle: "For restaurants that must deduct tax at source"
    Column {
        width: parent.width
        spacing: Space.medium
        Box {
            SwitchRow {
                field: "on"
                text: "Hold back TDS when paying suppliers"
                help: tds.draft.on ? "Set a rate on each supplier who needs it." : "Payments go out in full."
            }
        }
        Caption {
            width: parent.width
            wrapMode: Text.Wrap
            text: "With a rate on a supplier (say 1 %), paying ₹10,000 settles ₹10,000 of what you owe them but only ₹9,900 leaves your account. The ₹100 waits under TDS to deposit until you pay it to the government."
        }
    }
}
