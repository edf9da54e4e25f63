import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Who told a new owner about us.
FormSheet {
    id: sheet
    form: ReferralCodeForm { id: referral }
    title: "Have a referral code?"
    subtitle: "Enter the code of the Tillora owner who told you about us. Codes can be added in your first 30 days, before your first payment."
    saveLabel: "Add code"
    busyLabel: "Please wait…"
    Column {
        width: parent.width
        spacing: Space.large
        FormText {
            field: "code"
            label: "Referral code"
            placeholderText: "Friend's code or agent ID"
            autofocus: true
            font { family: Type.family; pixelSize: Type.title.pixelSize; weight: Font.Bold; letterSpacing: 2 }
            hints: Qt.ImhPreferUppercase | Qt.ImhNoPredictiveText
            validator: TextRule { characters: "0-9A-Za-z \\-"; most: 12 }
            enterKey: Qt.EnterKeyDone
            onAccepted: sheet.confirmed()
        }
        Notice { visible: text !== ""; tone: Tint.Danger; iconName: Icons.warning; text: referral.problem }
    }
}
