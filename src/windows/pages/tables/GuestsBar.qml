import QtQuick
import Tillora.Kit
import Tillora.Windows

// Guests who wait: those who ordered from their table and those who called.
Rectangle {
    id: banner
    required property int orders
    required property string message
    signal reviewed()
    width: parent?.width ?? 0
    implicitHeight: 48
    visible: message !== ""
    radius: 6
    color: WinPalette.warningFill
    border.color: WinPalette.stroke
    Accessible.role: Accessible.AlertMessage
    Accessible.name: message
    MovesPage {}
    Icon {
        x: Space.medium
        anchors.verticalCenter: parent.verticalCenter
        size: 20
        name: banner.orders > 0 ? Icons.qr : Icons.call
        color: WinPalette.warningInk
    }
    Label {
        anchors { left: parent.left; leftMargin: 44; right: review.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        text: banner.message
        font: Type.strong
        Accessible.ignored: true
    }
    Button {
        id: review
        anchors { right: parent.right; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        visible: banner.orders > 0
        text: "Review"
        onClicked: banner.reviewed()
    }
}
