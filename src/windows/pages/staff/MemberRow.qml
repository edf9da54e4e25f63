import QtQuick
import Tillora.Kit
import Tillora.Windows

// Somebody of the team.
RecordRow {
    id: row
    required property var member         // of a StaffController
    required property StaffController staff
    title: member.name
    badge: member.label
    detail: member.detail
    detailLines: 2
    detailColor: member.custom ? WinPalette.accentText : WinPalette.textSecondary
    lead: WinMonogram { round: true; quiet: true; size: 36; text: row.member.initials }
    trailing: IconButton {
        id: more
        icon.name: Icons.more
        text: `More for ${row.title}`
        onClicked: menu.openAt(more)
    }
    Menu {
        id: menu
        MenuItem { icon.name: Icons.shield; text: "Role and permissions"; onTriggered: row.clicked() }
        MenuItem { icon.name: Icons.phone; text: "New code (new phone)"; onTriggered: row.staff.newCode(row.member.memberId, "") }
        MenuLine {}
        MenuItem { icon.name: Icons.bin; danger: true; text: "Remove"; onTriggered: row.staff.remove(row.member.memberId) }
    }
}
