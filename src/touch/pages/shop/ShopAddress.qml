import QtQuick
import Tillora.Kit
import Tillora.Touch

// Where it is sent, all of it: a wrong house number is seen before anybody pays.
Pressable {
    id: row
    required property string detail          // empty: nobody has said it yet
    readonly property bool isThere: detail !== ""
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(Size.entry, words.height + 28)
    Accessible.name: isThere ? "Change address" : text
    Accessible.description: isThere ? text : ""
    background: Rectangle { radius: Size.radius; color: row.down || row.hovered ? Colors.fill : "transparent" }
    Icon { x: Space.large; y: row.isThere ? 15 : (row.height - height) / 2; name: row.isThere ? Icons.place : Icons.add; color: row.isThere ? Colors.inkSoft : Colors.brand }
    Column {
        id: words
        anchors { left: parent.left; leftMargin: 46; right: change.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(row.text); font: Type.link; color: row.isThere ? Colors.ink : Colors.brand; Accessible.ignored: true }
        Label { width: parent.width; visible: row.isThere; wrapMode: Text.Wrap; text: row.detail; font: Type.smallText; color: Colors.inkSoft }
    }
    Label { id: change; anchors { right: parent.right; rightMargin: Space.large } y: 14; text: row.isThere ? "Change" : ""; font: Type.smallStrong; color: Colors.brand; Accessible.ignored: true }
    FocusRing { shown: row.visualFocus; inside: true }
}
