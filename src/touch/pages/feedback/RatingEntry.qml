import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One rating of the list, with what was done about it.
Pressable {
    id: entry
    required property string ratingId
    required property int rating
    required property string name
    required property string age
    required property string source
    required property string status
    required property var tags
    required property string comment
    required property bool wantsCall
    required property string note
    readonly property bool done: status === "Done"
    width: parent?.width ?? 0
    height: words.height + 24
    text: `${name || "Guest"}, ${rating} of 5 stars`
    background: Rectangle { radius: 8; color: entry.down || entry.hovered ? Colors.fill : Colors.raised; border.color: Colors.line }
    StarTile { id: stars; x: 12; y: 12; rating: entry.rating; opacity: entry.done ? 0.5 : 1 }
    Column {
        id: words
        anchors { left: stars.right; leftMargin: Space.medium; right: call.visible ? call.left : parent.right; rightMargin: Space.medium }
        y: 12
        spacing: 2
        Row {
            width: parent.width
            spacing: Space.small
            Label { width: Math.min(implicitWidth, parent.width - (mark.visible ? mark.width + parent.spacing : 0)); text: entry.name; font: Type.strong; color: entry.done ? Colors.muted : Colors.ink; Accessible.ignored: true }
            Tag { id: mark; anchors.verticalCenter: parent.verticalCenter; text: entry.status === "Seen" ? "" : entry.status; tone: entry.done ? Tint.Success : Tint.Info }
        }
        Caption { width: parent.width; text: entry.source === "" ? entry.age : `${entry.age} · ${entry.source}` }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; maximumLineCount: 2; text: entry.comment || entry.tags.join(", "); font: Type.smallText }
        Caption { width: parent.width; visible: entry.note !== ""; wrapMode: Text.Wrap; maximumLineCount: 2; text: `Note: ${entry.note}` }
    }
    Icon { id: call; anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter } visible: entry.wantsCall && !entry.done; name: Icons.phone; color: Colors.danger; Accessible.name: "Asked for a call back" }
    FocusRing { shown: entry.visualFocus; inside: true }
}
