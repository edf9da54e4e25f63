import QtQuick
import Tillora.Kit
import Tillora.Windows

// Somebody who was given a code to join with.
Item {
    id: row
    required property var invite         // of a StaffController
    required property StaffController staff
    readonly property bool known: invite.code !== ""
    readonly property bool beside: width >= 620
    readonly property bool tight: width < 700        // beside somebody's permissions: the code matters more than symbols
    width: parent?.width ?? 0
    implicitHeight: beside || !known ? 52 : 92
    RecordRow {
        width: row.beside && row.known ? buttons.x : parent.width - Space.control - Space.small
        title: row.invite.name
        badge: row.invite.label
        detail: row.invite.detail
        detailColor: WinPalette.successInk
        background: null
        focusPolicy: Qt.NoFocus
        lead: WinMonogram { round: true; size: 36; text: row.invite.initials }
    }
    Row {
        id: buttons
        x: row.beside ? more.x - width - Space.small : 56
        y: row.beside ? 10 : 52
        visible: row.known
        spacing: 6
        Button { icon.name: row.tight ? "" : Icons.qr; text: "Show QR code"; onClicked: row.staff.showQr(row.invite.inviteId) }
        Button { icon.name: row.tight ? "" : Icons.copy; text: "Copy code"; onClicked: row.staff.copyCode(row.invite.inviteId) }
    }
    IconButton {
        id: more
        anchors { right: parent.right; rightMargin: Space.small }
        y: 10
        icon.name: Icons.more
        text: `More for ${row.invite.name}`
        onClicked: menu.openAt(more)
    }
    Menu {
        id: menu
        MenuItem { icon.name: Icons.refresh; text: "Make a new code"; onTriggered: row.staff.newCode("", row.invite.inviteId) }
        MenuItem { icon.name: Icons.close; danger: true; text: "Cancel code"; onTriggered: row.staff.cancel(row.invite.inviteId) }
    }
}
