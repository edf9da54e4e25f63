import QtQuick
import Tillora.Kit
import Tillora.Touch

// The shift that goes on at this till, and its two ways to end.
Sheet {
    id: dialog
    required property var form               // answered: whether the next biller takes over at once
    Column {
        width: parent.width
        spacing: 10
        OptionCard {
            iconName: Icons.switcher
            text: "Change shift"
            detail: "Count the drawer and hand it to the next biller"
            onClicked: dialog.form.answered(true)
        }
        OptionCard {
            iconName: Icons.closeDay
            text: "End shift"
            detail: "Count the drawer; nobody takes over yet"
            onClicked: dialog.form.answered(false)
        }
    }
}
