import QtQuick
import Tillora.Kit
import Tillora.Touch

// Where a customer stands: what they owe, or what is held for them, and how much of their limit that is.
Rectangle {
    id: panel
    required property var account            // CustomerController.balance
    readonly property bool owes: account.sign > 0
    readonly property color ink: owes ? Colors.danger : account.sign < 0 ? Colors.brandInk : Colors.ink
    readonly property color barInk: account.over ? Colors.alarm : ink
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 28
    radius: 8
    color: owes ? Colors.dangerSoft : account.sign < 0 ? Colors.brandSoft : Colors.fill
    Column {
        id: all
        x: Space.large
        y: 14
        width: parent.width - 2 * x
        Row {
            spacing: 6
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                name: panel.owes ? Icons.credit : panel.account.sign < 0 ? Icons.wallet : Icons.success
                size: 16
                color: panel.ink
            }
            Label { text: panel.account.title ?? ""; font: Type.smallStrong; color: panel.ink }
        }
        Label {
            width: parent.width
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 18
            text: panel.account.amount ?? ""
            font: Type.figure
            color: panel.owes ? Colors.danger : Colors.ink
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: panel.account.hint ?? ""
            font: Type.caption
            color: panel.ink
        }
        Column {
            width: parent.width
            visible: (panel.account.limit ?? "") !== ""
            topPadding: 8
            spacing: 6
            ShareBar { share: panel.account.used ?? 0; color: Qt.alpha(panel.ink, 0.16); fill: panel.barInk }
            Item {
                width: parent.width
                height: left.height
                Label { id: left; text: panel.account.left ?? ""; font: Type.captionStrong; color: panel.barInk }
                Label { anchors.right: parent.right; text: panel.account.limit ?? ""; font: Type.caption; color: panel.ink }
            }
        }
    }
}
