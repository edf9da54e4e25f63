import QtQuick
import Tillora.Kit
import Tillora.Touch

// An offer, discount or charge: what it gives and when, and whether it is on.
Pressable {
    id: card
    required property string ruleId
    required property string name
    required property string iconName
    required property string sort
    required property string deal
    required property string when
    required property bool active
    signal turned(bool active)
    text: name
    width: parent?.width ?? 0
    implicitHeight: words.height + 2 * 14
    background: Rectangle {
        radius: 8
        color: card.down ? Colors.fill : Colors.raised
        border.color: Colors.line
    }
    Rectangle {
        id: tile
        x: 14
        anchors.verticalCenter: parent.verticalCenter
        width: 44
        height: 44
        radius: Size.radius
        opacity: card.active ? 1 : 0.5
        color: Colors.brandSoft
        Icon { anchors.centerIn: parent; size: 22; name: card.iconName; color: Colors.brand }
    }
    Column {
        id: words
        anchors { left: tile.right; leftMargin: Space.medium; right: control.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        spacing: 4
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: card.name
            font: Type.strong
            color: card.active ? Colors.ink : Colors.muted
            Accessible.ignored: true
        }
        Tag { text: card.sort }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: card.deal
        }
        Caption {
            width: parent.width
            wrapMode: Text.Wrap
            text: Fit.parts(card.when)
            Accessible.name: card.when
        }
    }
    Switch {
        id: control
        anchors { right: parent.right; rightMargin: 7; verticalCenter: parent.verticalCenter }
        label: `${card.name} on`
        value: card.active
        onChanged: active => card.turned(active)
    }
    FocusRing { shown: card.visualFocus }
}
