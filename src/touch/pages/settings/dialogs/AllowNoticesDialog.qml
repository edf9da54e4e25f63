import QtQuick
import Tillora.Kit
import Tillora.Touch

// What notifications are good for, with one as it will read, before the system asks whether they may show.
Sheet {
    id: dialog
    required property var form               // answered: whether to go on
    required property var notice             // {from, title, body}; empty: none to show yet
    property string message
    confirmIcon: Icons.notifications
    onConfirmed: form.answered(true)
    Column {
        width: parent.width
        spacing: Space.large
        Label { width: parent.width; wrapMode: Text.Wrap; text: dialog.message }
        NotificationPreview {
            width: parent.width
            visible: dialog.notice.title !== undefined
            notice: dialog.notice
        }
    }
    pinned: TextButton {
        anchors.horizontalCenter: parent.horizontalCenter
        text: "Not now"
        onClicked: dialog.leave()
    }
}
