import QtQuick
import Tillora.Kit
import Tillora.Windows

// Something that was ordered, and how far the kitchen is with it. A click changes that.
PushButton {
    id: row
    required property var line           // {lineId, quantity, name, variant, note, stage, amount; isBilled, billed}
    readonly property bool hasStage: line.stage !== undefined
    width: parent?.width ?? 0
    implicitHeight: Math.max(36, texts.height + 12)
    enabled: hasStage
    text: hasStage ? `${line.name}, ${pill.look.label}. Change kitchen stage` : line.name
    background: HoverFill {
        hovered: row.hovered && row.enabled
        selected: row.down
    }
    Rectangle {
        id: count
        x: Space.small
        y: 7
        width: Math.max(42, Math.ceil(quantity.implicitWidth) + 8)
        height: 22
        radius: 4
        color: WinPalette.selected
        Label {
            id: quantity
            anchors.centerIn: parent
            text: row.line.quantity
            font: Type.captionStrong
            Accessible.ignored: true
        }
    }
    Column {
        id: texts
        anchors { left: count.right; leftMargin: 10; right: pill.left; rightMargin: Space.small }
        y: 8
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: row.line.name
            color: row.line.isBilled ? WinPalette.textTertiary : WinPalette.text
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            visible: text !== ""
            text: row.line.variant ?? ""
        }
        Caption {
            width: parent.width
            visible: text !== ""
            text: row.line.billed ?? ""
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: row.line.note ?? ""
            font { family: Type.family; pixelSize: Type.caption.pixelSize; italic: true }
            color: WinPalette.accentText
        }
    }
    StagePill {
        id: pill
        anchors { right: amount.left; rightMargin: Space.small }
        y: 7
        width: visible ? implicitWidth : 0
        visible: row.hasStage
        stage: row.line.stage ?? 0
        color: stage === 0 ? WinPalette.infoFill : look.fill         // new and served ones must not look alike
    }
    Label {
        id: amount
        anchors { right: parent.right; rightMargin: Space.small }
        y: 8
        width: Math.max(56, implicitWidth)
        horizontalAlignment: Text.AlignRight
        text: row.line.amount
        color: row.line.isBilled ? WinPalette.textTertiary : WinPalette.textSecondary
    }
    FocusRing { shown: row.visualFocus; inside: true }
    Tip { text: "Click to change its kitchen stage"; wanted: row.hovered && row.enabled }
}
