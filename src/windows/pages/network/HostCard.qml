import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// How other devices find this host: what to do there, and the code that they read.
CardSurface {
    id: card
    required property string code
    readonly property bool beside: width >= 600
    signal renewed()
    width: parent?.width ?? 0
    radius: 6
    implicitHeight: beside ? Math.max(steps.height, block.height) + 2 * Space.page : steps.height + block.height + 3 * Space.page
    WinSteps {
        id: steps
        x: Space.page
        y: Space.page
        width: card.beside ? card.width - block.width - 3 * Space.page : card.width - 2 * Space.page
        steps: ["On the other device, open <b>More → Local network</b>", "Pick this host, or scan the code below", "Tap <b>Allow</b> when it asks here"]
    }
    Column {
        id: block
        x: card.beside ? card.width - width - Space.page : (card.width - width) / 2
        y: card.beside ? Space.page : steps.y + steps.height + Space.page
        width: 260
        spacing: Space.medium
        Label {
            width: parent.width
            visible: card.code === ""
            wrapMode: Text.Wrap
            text: "This device has no Wi-Fi or network address. Connect it to the restaurant’s Wi-Fi or LAN."
        }
        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: card.code !== ""
            width: 200
            height: width
            radius: 8
            color: "white"
            border.color: WinPalette.stroke
            QrPicture { anchors { fill: parent; margins: Space.medium } text: card.code; Accessible.role: Accessible.Graphic; Accessible.name: "Host code" }
        }
        TextEdit {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            readOnly: true
            selectByMouse: true
            wrapMode: Text.WrapAnywhere
            text: card.code
            font: Type.caption
            color: WinPalette.textSecondary
            selectionColor: WinPalette.accent
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: card.code !== ""
            spacing: Space.small
            Button { icon.name: Icons.copy; text: "Copy code"; onClicked: Clipboard.copy(card, "Host code", card.code) }
            Button { icon.name: Icons.refresh; text: "New code"; onClicked: card.renewed() }
        }
    }
}
