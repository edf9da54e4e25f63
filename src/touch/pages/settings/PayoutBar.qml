pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What is left of a usual order once the app has taken its share.
Column {
    id: bar
    required property var payout             // total, amount, isLoss, parts: {text, share}
    readonly property list<color> colours: [Colors.action, Colors.edge, Colors.line]
    width: parent?.width ?? 0
    topPadding: Space.small
    bottomPadding: Space.medium
    spacing: Space.small
    Item {
        width: parent.width
        height: amount.height
        Label { anchors.verticalCenter: parent.verticalCenter; text: `Of a ${bar.payout.total} order you get`; font: Type.small }
        Label { id: amount; anchors.right: parent.right; text: bar.payout.amount; font: Type.title; color: bar.payout.isLoss ? Colors.danger : Colors.ink }
    }
    Row {
        id: shares
        readonly property real all: bar.payout.parts.reduce((sum, part) => sum + part.share, 0)
        width: parent.width
        height: 8
        spacing: 2
        Repeater {
            model: 3
            Rectangle {
                required property int index
                width: Math.max(0, (shares.width - 4) * bar.payout.parts[index].share / shares.all)
                height: 8
                radius: 2
                color: bar.colours[index]
            }
        }
    }
    Row {
        width: parent.width
        spacing: Space.large
        Repeater {
            model: 3
            Caption { required property int index; text: bar.payout.parts[index].text }
        }
    }
}
