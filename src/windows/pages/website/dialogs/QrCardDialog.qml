import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A QR code as a card to print. The card is white in the dark, too: that is how the picture will be.
Dialog {
    id: dialog
    required property QrCardForm form
    readonly property bool isThere: form.message === ""
    maximumWidth: 400
    confirmLabel: isThere ? "Save picture" : form.action
    cancelLabel: "Close"
    canConfirm: confirmLabel !== ""
    onConfirmed: isThere ? form.share() : form.act()
    Connections {
        target: dialog.form
        function onSetUpWanted(): void { WinShellScope.controller?.openSetting("qr") }
    }
    Item {
        width: dialog.availableWidth
        implicitHeight: Math.max(440, card.height)           // a code that is still being made has its place already
        Column {
            anchors.verticalCenter: parent.verticalCenter
            width: parent.width
            visible: !dialog.isThere
            spacing: Space.medium
            ProgressRing { anchors.horizontalCenter: parent.horizontalCenter; visible: dialog.form.busy }
            WinThumb { anchors.horizontalCenter: parent.horizontalCenter; visible: !dialog.form.busy; size: 44; icon: Icons.qr; tone: Tint.Neutral }
            Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: dialog.form.message; font: Type.title }
            Label { width: parent.width; visible: text !== ""; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: dialog.form.detail; color: WinPalette.textSecondary }
        }
        Column {
            id: card
            anchors.verticalCenter: parent.verticalCenter
            width: parent.width
            visible: dialog.isThere
            spacing: Space.small
            Rectangle {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 280
                height: face.height
                radius: 12
                color: "white"
                border.color: "#d3d7d4"
                Column {
                    id: face
                    x: 20
                    width: parent.width - 2 * x
                    topPadding: 22
                    bottomPadding: 22
                    Label { width: parent.width; visible: text !== ""; bottomPadding: Space.medium; horizontalAlignment: Text.AlignHCenter; text: dialog.form.table; font: Qt.font({family: Type.titleFamily, pixelSize: 34, weight: Font.DemiBold}); fontSizeMode: Text.HorizontalFit; color: "black" }
                    QrPicture { anchors.horizontalCenter: parent.horizontalCenter; width: 200; height: 200; text: dialog.form.address; Accessible.role: Accessible.Graphic; Accessible.name: "QR code" }
                    Label { width: parent.width; topPadding: Space.medium; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: dialog.form.caption; font: Qt.font({family: Type.family, pixelSize: 16, weight: Font.DemiBold}); color: "black" }
                    Label { width: parent.width; topPadding: Space.tiny; horizontalAlignment: Text.AlignHCenter; text: dialog.form.restaurant; color: "#757575" }
                }
            }
            Item {
                width: parent.width
                height: Space.control
                CopyButton { anchors.fill: parent; label: "link"; value: dialog.form.address }
                Label { anchors { left: parent.left; leftMargin: Space.small; right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter } text: dialog.form.address.replace("https://", ""); color: WinPalette.textSecondary }
            }
            Button { anchors.horizontalCenter: parent.horizontalCenter; visible: dialog.form.table !== ""; quiet: true; icon.name: Icons.refresh; text: "New code"; onClicked: dialog.form.newCode() }
        }
    }
}
