import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// A dish to cook. A tap picks it, so that it alone moves on.
T.AbstractButton {
    id: row
    required property var line               // {quantity, name, variant, note}
    property bool picked: false
    property bool served: false
    required property color ink              // of the next step
    required property color tint
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(52, words.height + 20)
    text: `${line.qty} ${line.name}`
    Accessible.selected: picked
    background: Rectangle { color: row.picked ? row.tint : row.down ? Colors.fill : "transparent" }
    Rectangle {
        id: box
        x: Space.large
        y: 15
        width: 22
        height: 22
        radius: 5
        color: row.picked ? row.ink : "transparent"
        border.width: row.picked ? 0 : 2
        border.color: Colors.edge
        Icon { anchors.centerIn: parent; visible: row.picked; name: Icons.check; size: 14; color: Colors.surface }
    }
    Rectangle {
        id: quantity
        anchors { left: box.right; leftMargin: 10 }
        y: 13
        width: Math.max(34, count.implicitWidth + 12)
        height: 26
        radius: 4
        color: row.picked ? Colors.raised : Colors.fill
        Label {
            id: count
            anchors.centerIn: parent
            text: row.line.qty
            font: Type.strong
            color: row.served ? Colors.muted : Colors.ink
            Accessible.ignored: true
        }
    }
    Column {
        id: words
        anchors { left: quantity.right; leftMargin: 10; right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: row.line.name
            font { family: Type.family; pixelSize: Type.section.pixelSize; weight: Font.Bold; strikeout: row.served }
            color: row.served ? Colors.muted : Colors.ink
            Accessible.ignored: true
        }
        Label {
            width: parent.width
            visible: text !== ""
            text: row.line.variant ?? ""
            font: Type.small
            color: Colors.inkSoft
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: row.line.note ? `“${row.line.note}”` : ""
            font { family: Type.family; pixelSize: Type.small.pixelSize; weight: Font.Medium; italic: true }
            color: Colors.danger
        }
    }
    FocusRing { shown: row.visualFocus; inside: true }
}
