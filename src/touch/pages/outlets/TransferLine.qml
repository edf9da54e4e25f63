import QtQuick
import Tillora.Kit
import Tillora.Touch

// How much of one thing goes or came and, where it came, which item takes it.
Item {
    id: line
    required property var line               // {name, detail, quantity, unit, into, isNew}
    signal changed(string quantity)
    signal targetWanted()
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(words.height, 48) + (target.visible ? target.height : 12) + 16
    Column {
        id: words
        anchors { left: parent.left; leftMargin: 14; right: amount.left; rightMargin: Space.medium }
        y: 12
        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: line.line.name; font: Type.strong }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(line.line.detail) }
    }
    QuantityField {
        id: amount
        anchors { right: parent.right; rightMargin: 14 }
        y: 12
        step: 0
        text: line.line.quantity
        unit: line.line.unit
        label: line.line.name
        onChanged: text => line.changed(text)
    }
    TextButton {
        id: target
        x: 14 - horizontalPadding
        anchors.bottom: parent.bottom
        width: Math.min(implicitWidth, parent.width - x)
        visible: text !== ""
        text: line.line.into ?? ""
        contentItem: ButtonContent { icon: Icons.arrowRight; iconSize: 16; label: target.text; font: Type.small; ink: line.line.isNew ? Colors.warning : Colors.inkSoft }
        onClicked: line.targetWanted()
    }
}
