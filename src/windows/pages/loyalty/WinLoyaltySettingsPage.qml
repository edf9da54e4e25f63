import QtQuick
import Tillora.Kit
import Tillora.Windows

// How guests earn and use points, and the wallet that they top up; beside it what the numbers mean.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property LoyaltySettingsController controller: LoyaltySettingsController { restaurantId: page.restaurantId }
    readonly property var draft: controller.draft
    title: "Loyalty and wallet"
    actions: Button {
        main: true
        enabled: !page.controller.saving
        text: page.controller.saving ? "Saving…" : "Save"
        onClicked: page.controller.save()
    }
    Item {
        id: body
        readonly property bool isWide: width >= 860
        width: parent.width
        height: isWide ? Math.max(form.height, calculator.height) : form.height + Space.large + calculator.height
        Column {
            id: form
            width: body.isWide ? calculator.x - Space.page : body.width
            WinSettingsSection { text: "Loyalty"; above: 0 }
            WinSettingsGroup {
                WinToggleTile {
                    title: "Loyalty on"
                    subtitle: page.draft.on ? "Customers earn and use points on bills" : "Set things up below, then switch on"
                    value: page.draft.on
                    onChanged: value => page.controller.set("on", value)
                }
            }
            Column {
                width: parent.width
                opacity: page.draft.on ? 1 : 0.55            // and can still be set up
                Behavior on opacity { NumberAnimation { duration: Motion.reduced ? 0 : 250 } }
                WinSettingsSection { text: "Points" }
                WinSettingsGroup {
                    WinToggleTile { title: "Points"; subtitle: page.controller.pointsExample; value: page.draft.pointsOn; onChanged: value => page.controller.set("pointsOn", value) }
                    LoyaltyNumber { visible: page.draft.pointsOn; controller: page.controller; field: "earnPercent"; title: `Points per ${page.controller.symbol}100 of the bill` }
                    LoyaltyNumber { visible: page.draft.pointsOn; controller: page.controller; field: "pointValue"; title: "One point is worth"; prefix: page.controller.symbol }
                    LoyaltyNumber { visible: page.draft.pointsOn; controller: page.controller; field: "minRedeem"; title: "Fewest points used at once"; whole: true }
                    LoyaltyNumber {
                        visible: page.draft.pointsOn
                        controller: page.controller
                        field: "maxPercent"
                        title: "Most of a bill payable with points"
                        subtitle: "Of what is left after offers and discounts."
                        whole: true
                        suffix: "%"
                    }
                    WinToggleTile {
                        visible: page.draft.pointsOn
                        title: "Credit (udhar) bills earn too"
                        subtitle: "Off: the part of a bill put on credit earns nothing. Wallet money always earns."
                        value: page.draft.earnOnCredit
                        onChanged: value => page.controller.set("earnOnCredit", value)
                    }
                }
                WinSettingsSection { text: "Prepaid wallet" }
                WinSettingsGroup {
                    WinToggleTile { title: "Wallet"; subtitle: "Customers top up and pay bills from it"; value: page.draft.walletOn; onChanged: value => page.controller.set("walletOn", value) }
                    LoyaltyNumber {
                        visible: page.draft.walletOn
                        controller: page.controller
                        field: "walletBonus"
                        title: "Bonus on each top-up"
                        subtitle: "With a bonus, only the owner or a manager can top up."
                        suffix: "%"
                    }
                    LoyaltyNumber { visible: page.draft.walletOn; controller: page.controller; field: "minTopUp"; title: "Smallest top-up"; prefix: page.controller.symbol }
                }
                WinNote { visible: page.draft.walletOn; text: page.controller.walletExample }
            }
            WinSettingsSection { text: "So far" }
            WinFigures { alike: true; least: 300; figures: page.controller.soFar }
        }
        WinPointsCalculator {
            id: calculator
            x: body.isWide ? body.width - width : 0
            y: body.isWide ? Math.max(0, Math.min(page.scrolled, body.height - height)) : form.height + Space.large        // stays in sight
            width: body.isWide ? 320 : body.width
            controller: page.controller
        }
    }
}
