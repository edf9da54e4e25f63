import QtQuick
import Tillora.Kit
import Tillora.Windows

// One dish of a ticket. Its button moves it on; a click beside that chooses any stage.
PushButton {
    id: line
    required property var dish
    required property int stage
    property bool sent: false            // on its way to the next stage
    readonly property string lineId: dish.lineId
    signal advanced()
    onLineIdChanged: sent = false        // another dish stands here now
    enabled: !dish.gone
    opacity: sent ? 0.4 : 1
    implicitHeight: Math.max(44, texts.height + 2 * 12)
    text: `${dish.qty} × ${dish.name}, change stage`
    leftInset: 1                         // inside the border of the card
    rightInset: 1
    background: HoverFill {
        radius: 0
        hovered: line.hovered
        selected: line.down
    }
    Label {
        id: quantity
        x: Space.medium
        y: Space.medium
        text: line.dish.qty
        font: Type.strong
        color: line.stage === 3 ? WinPalette.textSecondary : WinPalette.text
    }
    Column {
        id: texts
        anchors { left: quantity.left; leftMargin: Math.max(30, quantity.width + Space.small); right: step.left; rightMargin: Space.small }
        y: Space.medium
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: line.dish.name
            font: Type.strong
            color: quantity.color
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: line.dish.variant ?? ""
        }
        Caption {
            width: parent.width
            visible: line.dish.note !== ""
            wrapMode: Text.Wrap
            text: `“${line.dish.note}”`
            font { family: Type.family; pixelSize: Type.caption.pixelSize; italic: true }
            color: WinPalette.dangerInk
        }
    }
    StageButton {
        id: step
        anchors { right: parent.right; rightMargin: Space.medium }
        y: Space.small
        from: line.stage
        text: ["Cook", "Ready", "Serve", "Back to ready"][line.stage]
        hint: ["Start cooking", "Ready", "Served", "Back to ready"][line.stage]
        visible: !line.dish.gone
        enabled: !line.sent
        onClicked: {
            line.sent = true
            line.advanced()
        }
    }
    Timer {
        interval: 2000                   // it could not be stored
        running: line.sent
        onTriggered: line.sent = false
    }
    FocusRing { shown: line.visualFocus; inside: true }
}
