pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Pages
import Tillora.Touch

// Whether guests can give something on top, and whose it is.
SettingsCard {
    id: card
    required property BillingSettingsController controller
    readonly property bool on: controller.draft.tipsOn
    title: "Tips"
    help: "A tip is on top of the bill: not a sale, not taxed. Reports → Tips shows what each person is owed."
    Box { SwitchRow { field: "tipsOn"; text: "Tips on bills"; help: 'A Tip button in the cart and "Keep the change"' } }
    FormText {
        visible: card.on
        field: "tipPresets"
        label: "Quick amounts"
        placeholderText: "5%, 10%, 20, 50"
        help: "Percent of the bill, or an amount. Separate with commas."
    }
    FormField {
        visible: card.on
        label: "A tip goes to"
        SegmentedTabs { field: "tipTo"; options: [{value: 0, text: "The pool"}, {value: 1, text: "Captain or biller"}] }
    }
    FormField {
        visible: card.on
        label: "Pool points"
        Caption { width: parent.width; visible: card.controller.team.length === 0; wrapMode: Text.Wrap; text: "Go online to load your staff." }
        Box {
            visible: card.controller.team.length > 0
            Repeater {
                model: card.controller.team.length
                CountRow {
                    required property int index
                    readonly property var member: card.controller.team[index]
                    text: member.name + (member.role === "owner" ? " (owner)" : "")
                    value: member.points
                    most: 10
                    less: `Fewer pool points for ${member.name}`
                    more: `More pool points for ${member.name}`
                    onChanged: value => card.controller.setTipPoints(member.id, value)
                }
            }
        }
    }
}
