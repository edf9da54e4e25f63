import QtQuick
import Tillora.Pages
import Tillora.Windows

// How a saved bill stands.
Row {
    id: badges
    required property BillController bill
    spacing: 6
    WinBadge {
        visible: badges.bill.unsent
        text: "Not synced yet"
        tone: Tint.Info
    }
    WinBadge {
        text: badges.bill.status
        tone: badges.bill.tone
    }
}
