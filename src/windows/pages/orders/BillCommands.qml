import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What can be done with a saved bill.
CommandBar {
    id: bar
    required property BillController bill
    Command {
        enabled: !bar.bill.busy
        icon.name: Icons.share
        text: "Share bill"
        onClicked: bar.bill.share()
    }
    Command {
        id: printing
        icon.name: Icons.printer
        text: "Print"
        hint: "Choose what to send to the printer."
        opens: true
        onClicked: papers.popup(printing, Qt.point(0, height + 4))
    }
    Command {
        visible: bar.bill.canEdit
        enabled: !bar.bill.busy
        icon.name: Icons.edit
        text: "Edit bill"
        onClicked: bar.bill.edit()
    }
    Command {
        visible: bar.bill.canCancel
        enabled: !bar.bill.busy
        danger: true
        icon.name: Icons.unavailable
        text: "Cancel bill"
        onClicked: bar.bill.cancel()
    }
    Menu {
        id: papers
        PaperChoice {
            enabled: false
            opacity: 1
            visible: bar.bill.cancelled
            danger: true
            icon.name: Icons.unavailable
            text: "This bill is cancelled."
            hint: "Both prints carry a large CANCELLED heading."
        }
        PaperChoice {
            icon.name: Icons.document
            text: "Print bill"
            hint: bar.bill.billHint
            onTriggered: bar.bill.printBill()
        }
        PaperChoice {
            icon.name: Icons.kitchen
            text: bar.bill.kotLabel
            hint: bar.bill.kotHint
            onTriggered: bar.bill.printKots()
        }
    }
}
