import QtQuick
import Tillora.Kit
import Tillora.Touch

// How guests earn and use points, and the wallet that they top up.
SettingsForm {
    id: page
    required property string restaurantId
    readonly property LoyaltySettingsController controller: LoyaltySettingsController {
        restaurantId: page.restaurantId
        closes: true
    }
    readonly property var draft: controller.draft
    form: controller
    title: "Loyalty & wallet"
    actions: CalculatorButton {
        controller: page.controller
        onClicked: {
            Keyboard.hide()
            Routes.ask("PointsCalculator", {controller: page.controller}, null)
        }
    }
    SettingsCard {
        title: "Loyalty"
        Box {
            SwitchRow { field: "on"; text: "Loyalty on"; help: page.draft.on ? "Customers earn and use points on bills" : "Set things up below, then switch on" }
        }
    }
    SettingsCard {
        title: "Points"
        help: page.controller.pointsExample
        opacity: page.draft.on ? 1 : 0.55                    // and can still be set up
        Behavior on opacity { NumberAnimation { duration: Motion.reduced ? 0 : 380; easing.type: Easing.OutCubic } }
        Box { SwitchRow { field: "pointsOn"; text: "Points" } }
        Reveal {
            shown: page.draft.pointsOn
            LoyaltyNumber { field: "earnPercent"; label: `Points per ${page.controller.symbol}100 of the bill` }
            LoyaltyNumber { field: "pointValue"; label: "One point is worth"; prefix: page.controller.symbol }
            LoyaltyNumber { field: "minRedeem"; label: "Fewest points used at once"; whole: true }
            LoyaltyNumber { field: "maxPercent"; label: "Most of a bill payable with points"; whole: true; suffix: "%"; help: "Of what is left after offers and discounts." }
            Box {
                SwitchRow {
                    field: "earnOnCredit"
                    text: "Credit (udhar) bills earn too"
                    help: "Off: the part of a bill put on credit earns nothing. Wallet money always earns."
                }
            }
        }
    }
    SettingsCard {
        title: "Prepaid wallet"
        help: page.controller.walletExample
        opacity: page.draft.on ? 1 : 0.55
        Behavior on opacity { NumberAnimation { duration: Motion.reduced ? 0 : 470; easing.type: Easing.OutCubic } }
        Box { SwitchRow { field: "walletOn"; text: "Wallet"; help: "Customers top up and pay bills from it" } }
        Reveal {
            shown: page.draft.walletOn
            LoyaltyNumber { field: "walletBonus"; label: "Bonus on each top-up"; suffix: "%"; help: "With a bonus, only the owner or a manager can top up." }
            LoyaltyNumber { field: "minTopUp"; label: "Smallest top-up"; prefix: page.controller.symbol }
        }
    }
    SettingsCard {
        title: "So far"
        DataLines { lines: Array.from(page.controller.soFar).map(fact => ({text: fact.label, value: fact.value})) }
    }
}
