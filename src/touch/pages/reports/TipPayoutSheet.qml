import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Hands tips to somebody of the staff.
FormSheet {
    id: sheet
    required property string restaurantId
    required property TipsController tips
    property string staffId
    form: TipPayoutForm { id: payout; restaurantId: sheet.restaurantId; tips: sheet.tips; staffId: sheet.staffId }
    title: "Pay out tips"
    subtitle: "Tips handed to staff. Not a business expense: tips were never sales."
    saveLabel: payout.payLabel
    Column {
        width: parent.width
        spacing: Space.large
        Box {
            PickRow { field: "staffId"; text: "Staff member"; help: payout.owed; options: payout.staff }
            PickRow { field: "accountId"; text: "Paid from"; help: selected === "cash" ? "Comes out of the cash drawer" : ""; options: payout.accounts }
        }
        FormText { field: "amount"; label: "Amount"; prefix: payout.symbol; hints: Qt.ImhFormattedNumbersOnly }
        FormField {
            label: "For"
            help: payout.draft.forDates ? "Counts against the tips of these dates." : "An advance or a part payment: counts on today."
            SegmentedTabs {
                options: payout.spans
                selected: payout.draft.forDates
                onChanged: value => payout.set("forDates", value)
            }
        }
        FormText { field: "note"; label: "Note"; maximumLength: 80; placeholderText: "Week 1 tips" }
    }
}
