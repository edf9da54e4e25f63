pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Touch

// What an order of the shop consists of; what is taken off is green.
Column {
    id: list
    required property var lines              // {text, value, good}
    width: parent?.width ?? 0
    Repeater {
        model: list.lines
        Item {
            id: line
            required property var modelData
            width: parent?.width ?? 0
            height: Math.max(32, name.height + 10)
            Label { id: name; anchors.verticalCenter: parent.verticalCenter; width: parent.width - value.width - 12; wrapMode: Text.Wrap; text: line.modelData.text; color: Colors.inkSoft }
            Label { id: value; anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: line.modelData.value; color: line.modelData.good ? Colors.brand : Colors.ink }
        }
    }
}
