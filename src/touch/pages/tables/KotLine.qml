import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// A dish that the kitchen got, and how far it is. A tap moves it on.
T.AbstractButton {
    id: row
    required property var line               // {quantity, name, variant, note, stage, amount; isBilled, billed}
    readonly property bool staged: line.stage !== undefined          // the kitchen knows it
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(Size.target, words.height + 16)
    enabled: staged
    text: `${line.quantity} ${line.name}`
    Accessible.description: staged ? "Tap to change its kitchen stage" : ""
    background: Rectangle { color: row.down ? Colors.fill : "transparent" }
    Rectangle {
        id: quantity
        x: Space.medium
        y: 10
        width: Math.max(32, count.implicitWidth + 10)
        height: count.implicitHeight + 4
        radius: 4
        color: Colors.fill
        Label {
            id: count
            anchors.centerIn: parent
            text: row.line.quantity
            font: Type.smallStrong
            Accessible.ignored: true
        }
    }
    Column {
        id: words
        anchors { left: quantity.right; leftMargin: 10; right: amount.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
        spacing: 2
        Flow {
            width: parent.width
            spacing: 6
            Label {
                width: Math.min(implicitWidth, parent.width)
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: row.line.name
                color: row.line.isBilled ? Colors.muted : Colors.ink
                Accessible.ignored: true
            }
            StagePill { visible: row.staged; stage: row.line.stage ?? 0 }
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
            color: Colors.brand
        }
    }
    Label {
        id: amount
        anchors { right: parent.right; rightMargin: Space.medium }
        y: 11
        text: row.line.amount
        font: Type.small
        color: row.line.isBilled ? Colors.muted : Colors.inkSoft
        Accessible.ignored: true
    }
    FocusRing { shown: row.visualFocus; inside: true }
}
