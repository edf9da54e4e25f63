import QtQuick
import Tillora.Kit
import Tillora.Touch

// One dish of an order, and the button that moves it on.
Item {
    id: dish
    required property var line               // lineId, quantity, name, detail, note, stage, differs, done, action, busy
    readonly property bool done: line.done ?? false
    signal moved(string lineId)
    width: parent?.width ?? 0
    height: Math.max(Size.target, words.height) + 12
    Label {
        id: quantity
        y: words.y
        width: Math.max(38, implicitWidth + 8)
        text: dish.line.quantity ?? ""
        font: Type.strong
        color: dish.done ? Colors.muted : Colors.ink
    }
    Column {
        id: words
        anchors { left: quantity.right; right: next.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
        spacing: 2
        Flow {
            width: parent.width
            spacing: 6
            Label {
                width: Math.min(implicitWidth, parent.width)
                wrapMode: Text.Wrap
                text: dish.line.name ?? ""
                font { family: Type.family; pixelSize: Type.body.pixelSize; weight: Font.Medium; strikeout: dish.done }
                color: dish.done ? Colors.muted : Colors.ink
            }
            StagePill { visible: dish.line.differs ?? false; stage: dish.line.stage ?? 0 }
        }
        Caption { width: parent.width; text: dish.line.detail ?? "" }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: dish.line.note ?? ""
            font { family: Type.family; pixelSize: Type.caption.pixelSize; italic: true }
            color: Colors.warning
        }
    }
    Item {
        id: next
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: dish.done ? 24 : button.width
        height: Size.target
        Icon { anchors.centerIn: parent; visible: dish.done; name: Icons.check; size: 18; color: Colors.muted }
        Button {
            id: button
            anchors.verticalCenter: parent.verticalCenter
            width: Math.max(100, implicitWidth)
            visible: !dish.done && text !== ""
            enabled: !(dish.line.busy ?? false)
            font: Type.smallStrong
            text: dish.line.action ?? ""
            Accessible.name: `${text}, ${dish.line.name ?? ""}`
            onClicked: dish.moved(dish.line.lineId)
        }
    }
    Divider { anchors.bottom: parent.bottom }
}
