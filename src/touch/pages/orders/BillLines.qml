pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What was sold on a bill.
Column {
    id: list
    required property var lines              // {name, detail, note, amount}
    width: parent?.width ?? 0
    Repeater {
        model: list.lines
        Item {
            id: line
            required property var modelData
            width: list.width
            height: words.height + Space.medium
            Column {
                id: words
                width: parent.width - amount.width - Space.medium
                Label { width: parent.width; wrapMode: Text.Wrap; text: line.modelData.name; font: Type.strong }
                Caption { width: parent.width; wrapMode: Text.Wrap; text: line.modelData.detail }
                Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: line.modelData.note; font { family: Type.family; pixelSize: Type.caption.pixelSize; italic: true } color: Colors.brandInk }
            }
            Label { id: amount; anchors.right: parent.right; text: line.modelData.amount; font: Type.strong }
        }
    }
}
