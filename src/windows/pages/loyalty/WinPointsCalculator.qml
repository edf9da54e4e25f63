import QtQuick
import Tillora.Kit
import Tillora.Windows

// What a bill earns and how many points it can use, by the numbers on the page.
CardSurface {
    id: card
    required property LoyaltySettingsController controller
    readonly property var result: controller.result
    implicitHeight: column.height + 2 * Space.large
    Column {
        id: column
        x: Space.large
        y: Space.large
        width: parent.width - 2 * x
        spacing: Space.medium
        Column {
            width: parent.width
            Row {
                spacing: Space.small
                Icon { anchors.verticalCenter: parent.verticalCenter; size: 20; name: Icons.calculator; color: WinPalette.accentText }
                Label { text: "Points calculator"; font: Type.strong; Accessible.role: Accessible.Heading }
            }
            Caption {
                width: parent.width
                topPadding: 2
                wrapMode: Text.Wrap
                text: "Uses the numbers on this screen, saved or not."
            }
        }
        InfoBar {
            width: parent.width
            visible: message !== ""
            tone: Tint.Warning
            message: card.result.off
        }
        WinAmountField {
            label: "Bill amount"
            prefix: card.controller.symbol
            text: card.controller.billAmount
            onChanged: text => card.controller.billAmount = text
        }
        WinAmountField {
            label: "Points held"
            decimals: 0
            placeholderText: "0"
            text: card.controller.pointsHeld
            onChanged: text => card.controller.pointsHeld = text
        }
        Panel {
            tone: Tint.Success
            Label { text: "This bill earns"; color: WinPalette.successInk }
            Label { text: card.result.earned; font: Type.figure }
            Label { text: card.result.worth; color: WinPalette.successInk }
        }
        Panel {
            gap: 10
            Caption { text: "To first use" }
            Label { width: parent.width; wrapMode: Text.Wrap; text: card.result.firstUse }
            Caption { topPadding: Space.small; text: "Using points on this bill" }
            Label { width: parent.width; wrapMode: Text.Wrap; text: card.result.redeem }
        }
    }
}
