pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What a bill earns and how many points it can use, by the numbers of the settings that are open.
Sheet {
    id: sheet
    required property LoyaltySettingsController controller
    readonly property var calc: controller.result
    title: "Points calculator"
    subtitle: "Uses the numbers on this screen, saved or not."
    Column {
        width: parent.width
        spacing: 14
        Notice { visible: text !== ""; iconName: Icons.info; text: sheet.calc.off }
        Row {
            id: typed
            width: parent.width
            spacing: 10
            LoyaltyNumber {
                width: (typed.width - typed.spacing) / 2
                label: "Bill amount"
                prefix: sheet.controller.symbol
                text: sheet.controller.billAmount
                onChanged: text => sheet.controller.billAmount = text
            }
            LoyaltyNumber {
                width: (typed.width - typed.spacing) / 2
                label: "Points held"
                whole: true
                placeholderText: "0"
                text: sheet.controller.pointsHeld
                onChanged: text => sheet.controller.pointsHeld = text
            }
        }
        Rectangle {
            width: parent.width
            height: answer.height + 28
            radius: Size.radius
            color: Colors.brandSoft
            Column {
                id: answer
                x: Space.large
                y: 14
                width: parent.width - 2 * x
                Label { text: "This bill earns"; font: Type.small; color: Colors.brandInk }
                Label { text: sheet.calc.earned; font: Type.page }
                Label { text: sheet.calc.worth; font: Type.small; color: Colors.brandInk }
            }
        }
        Repeater {
            model: [["To first use", sheet.calc.firstUse], ["Using points on this bill", sheet.calc.redeem]]
            Column {
                id: line
                required property var modelData
                width: parent?.width ?? 0
                Caption { text: line.modelData[0] }
                Label { width: parent.width; wrapMode: Text.Wrap; text: line.modelData[1] }
            }
        }
    }
}
