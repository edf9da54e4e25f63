import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What a bill went through since it was saved; takes no room when that is nothing.
Column {
    id: notices
    required property BillController bill
    width: parent?.width ?? 0
    topPadding: 10
    visible: bill.edited !== "" || bill.cancelled || bill.unsent
    spacing: 10
    BillNotice {
        visible: title !== ""
        icon: Icons.history
        tone: Tint.Warning
        title: notices.bill.edited
        detail: notices.bill.lastEdit
        action: "See changes"
        onActed: notices.bill.showEdits()
    }
    BillNotice {
        visible: notices.bill.cancelled
        icon: Icons.unavailable
        tone: Tint.Danger
        title: "Cancelled"
        detail: notices.bill.cancelledBy
        reason: notices.bill.reason === "" ? "" : `Reason: ${notices.bill.reason}`
    }
    WinIconLabel {
        width: Math.min(implicitWidth, parent.width)
        visible: notices.bill.unsent
        icon: Icons.unsent
        iconColor: WinPalette.warningInk
        label: "Saved on this device, not synced yet"
        color: WinPalette.textSecondary
    }
}
