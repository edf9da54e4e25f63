import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// A rating in short, on a card.
Pressable {
    id: line
    required property var modelData          // a RatingRow
    required property int index
    required property FeedbackController feedback
    width: parent?.width ?? 0
    height: Math.max(60, words.height + 18)
    text: `${modelData.name || "Guest"}, ${modelData.rating} of 5 stars`
    onClicked: feedback.open(modelData.ratingId)
    Divider { visible: line.index > 0 }
    StarTile { id: stars; anchors.verticalCenter: parent.verticalCenter; rating: line.modelData.rating }
    Column {
        id: words
        anchors { left: stars.right; leftMargin: Space.medium; right: call.visible ? call.left : parent.right; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; text: `${line.modelData.name || "Guest"} · ${line.modelData.age}`; font: Type.link; Accessible.ignored: true }
        Caption { width: parent.width; visible: text !== ""; text: line.modelData.comment || line.modelData.tags.join(", "); Accessible.ignored: true }
    }
    Icon { id: call; anchors { right: parent.right; verticalCenter: parent.verticalCenter } visible: line.modelData.wantsCall && line.modelData.status !== "Done"; name: Icons.phone; color: Colors.danger; Accessible.name: "Asked for a call back" }
    FocusRing { shown: line.visualFocus; inside: true }
}
