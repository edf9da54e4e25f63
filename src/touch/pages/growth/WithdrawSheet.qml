import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The whole wallet goes to a UPI ID. Where tax is kept back, a PAN says whose it is.
FormSheet {
    id: sheet
    required property var wallet
    form: WithdrawForm { id: money; wallet: sheet.wallet }
    title: "Withdraw to UPI"
    saveLabel: `Withdraw ${money.amount}`
    busyLabel: "Please wait…"
    Column {
        width: parent.width
        spacing: Space.large
        Column {
            width: parent.width
            spacing: Space.small
            Box {
                Item {
                    width: parent.width
                    height: Math.max(64, sum.height + 20)
                    Accessible.role: Accessible.StaticText
                    Accessible.name: `Amount, ${sum.text}`
                    Label { x: Space.large; height: parent.height; text: "Amount"; color: Colors.inkSoft; Accessible.ignored: true }
                    Label { id: sum; anchors { right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter } text: money.amount; font: Type.page; Accessible.ignored: true }
                }
            }
            Caption { width: parent.width; wrapMode: Text.Wrap; text: "Your whole balance is sent in one go." }
        }
        FormText {
            field: "upi"
            label: "UPI ID"
            placeholderText: money.sampleUpi
            hints: Qt.ImhEmailCharactersOnly | Qt.ImhNoPredictiveText
            validator: TextRule { characters: "\\S" }
            enterKey: money.asksPan ? Qt.EnterKeyNext : Qt.EnterKeyDone
            onAccepted: if (!money.asksPan) sheet.confirmed()
        }
        Item {
            property real part: money.asksPan ? 1 : 0        // of it shows
            width: parent.width
            height: part * tax.height
            visible: money.asksPan
            clip: part < 1
            Behavior on part { enabled: sheet.opened && !Motion.reduced; NumberAnimation { duration: 220; easing.type: Easing.OutCubic } }
            Column {
                id: tax
                width: parent.width
                spacing: Space.large
                Notice { iconName: Icons.warning; text: money.whyPan }
                FormText {
                    field: "pan"
                    label: "PAN"
                    placeholderText: "ABCDE1234F"
                    hints: Qt.ImhNoPredictiveText | Qt.ImhPreferUppercase
                    validator: TextRule { characters: "0-9A-Z"; capitals: true; most: 10 }
                }
                FormText { field: "panName"; label: "Name on PAN"; placeholderText: money.hasPan ? "Optional: already on file" : "As printed on the card" }
            }
        }
        Notice { visible: text !== ""; tone: Tint.Danger; iconName: Icons.warning; text: money.problem }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "We check each request, then pay it to this UPI ID. One request at a time." }
    }
}
