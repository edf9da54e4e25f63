import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// The way in for those who have a join code.
WinCard {
    id: card
    signal clicked()
    padding: Space.medium
    RowLayout {
        width: parent.width
        spacing: Space.medium
        Icon {
            size: 20
            name: Icons.staff
            color: WinPalette.textSecondary
        }
        Column {
            Layout.fillWidth: true
            Label { text: "Staff member?"; font: Type.strong }
            Caption { text: "Join with the code or QR from the owner" }
        }
        Button {
            text: "Enter join code"
            onClicked: card.clicked()
        }
    }
}
