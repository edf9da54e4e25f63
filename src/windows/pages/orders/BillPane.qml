import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A saved bill beside the list it was chosen from.
Item {
    id: pane
    required property BillController bill
    signal customerWanted()
    SectionTitle {
        id: number
        anchors { left: parent.left; right: badges.left; top: parent.top; margins: Space.page; rightMargin: Space.small }
        text: pane.bill.number
    }
    BillBadges {
        id: badges
        anchors { right: parent.right; rightMargin: Space.page; verticalCenter: number.verticalCenter }
        bill: pane.bill
    }
    BillCommands {
        id: commands
        anchors { top: number.bottom; topMargin: Space.small; left: parent.left; right: parent.right; leftMargin: Space.page - inset; rightMargin: Space.page - inset }
        bill: pane.bill
    }
    Divider {
        id: edge
        anchors { top: commands.bottom; topMargin: Space.small }
        width: parent.width
    }
    ScrollPane {
        id: scroll
        anchors { top: edge.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
        margin: Space.page
        above: Space.medium
        below: Space.page
        BillBody {
            bill: pane.bill
            onCustomerWanted: pane.customerWanted()
        }
    }
}
