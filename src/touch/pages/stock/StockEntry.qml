import QtQuick
import Tillora.Kit
import Tillora.Touch

// One thing in the store room. How much there is stands at the right, in one column; a word above its price says what is to be done.
Pressable {
    id: entry
    required property string itemId          // the rest are roles of an InventoryController's rows, too
    required property string name
    required property string initials
    required property string detail
    required property string status
    required property int tone
    required property string quantity
    required property string unit
    property real margin: Space.large
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(68, words.height + 22)
    text: name
    Accessible.description: Array.of(`${quantity} ${unit}`, status, detail).filter(text => text !== "").join(", ")
    background: Rectangle {
        color: entry.down || entry.hovered ? Colors.fill : "transparent"
        Divider { anchors { left: parent.left; leftMargin: entry.margin; right: parent.right; rightMargin: entry.margin > Space.large ? entry.margin : 0; bottom: parent.bottom } }
    }
    Rectangle {
        id: picture
        x: entry.margin
        anchors.verticalCenter: parent.verticalCenter
        width: 42
        height: 42
        radius: Size.radius
        color: Colors.fill
        Label { anchors.centerIn: parent; text: entry.initials; font: Type.smallStrong; color: Colors.inkSoft; Accessible.ignored: true }
    }
    Column {
        id: words
        anchors { left: picture.right; leftMargin: Space.medium; right: amount.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        spacing: 1
        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: entry.name; font: Type.strong; Accessible.ignored: true }
        Row {
            width: parent.width
            spacing: 6
            Tag { id: mark; anchors.verticalCenter: parent.verticalCenter; text: entry.status; tone: entry.tone }
            Caption { width: parent.width - (mark.visible ? mark.width + 6 : 0); text: entry.detail; Accessible.ignored: true }
        }
    }
    Column {
        id: amount
        anchors { right: parent.right; rightMargin: entry.margin; verticalCenter: parent.verticalCenter }
        width: Math.max(52, value.implicitWidth)
        Label { id: value; anchors.right: parent.right; text: entry.quantity; font: Type.section; color: entry.quantity.startsWith("-") ? Colors.danger : Colors.ink; Accessible.ignored: true }
        Caption { anchors.right: parent.right; text: entry.unit; Accessible.ignored: true }
    }
    FocusRing { shown: entry.visualFocus; inside: true }
}
