pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What one guest thinks, and what was done about it. A new one has a mark at its edge until somebody looks at it.
CardSurface {
    id: card
    required property FeedbackController feedback
    required property string ratingId
    required property int rating
    required property string name
    required property string age
    required property string source
    required property string status
    required property var tags
    required property string comment
    required property string phone
    required property bool wantsCall
    required property string note
    required property string noteBy
    readonly property bool fresh: status === "New"
    readonly property bool done: status === "Done"
    width: parent?.width ?? 0
    implicitHeight: column.height + 14 + Space.small
    opacity: done ? 0.65 : 1
    TapHandler { enabled: card.fresh; onTapped: card.feedback.see(card.ratingId) }
    Rectangle { x: 1; y: 12; width: 3; height: 28; radius: 1.5; visible: card.fresh; color: WinPalette.accent }
    Column {
        id: column
        x: Space.large
        y: 14
        width: parent.width - 2 * x
        spacing: Space.small
        Item {
            width: parent.width
            height: 24
            WinBadge { id: stars; anchors.verticalCenter: parent.verticalCenter; text: `${card.rating} ★`; tone: card.rating < 3 ? Tint.Danger : card.rating < 4 ? Tint.Warning : Tint.Success }
            Label { id: who; anchors { left: stars.right; leftMargin: Space.small; verticalCenter: parent.verticalCenter } width: Math.min(implicitWidth, parent.width - 260); text: card.name || "Guest"; font: Type.strong }
            Caption { anchors { left: who.right; leftMargin: Space.small; right: state.left; baseline: who.baseline } text: card.source === "" ? card.age : `${card.age} · ${card.source}` }
            WinBadge { id: state; anchors { right: parent.right; rightMargin: plain ? -8 : 0; verticalCenter: parent.verticalCenter } text: card.status; tone: card.fresh ? Tint.Info : card.done ? Tint.Success : Tint.Neutral; plain: !card.fresh }
        }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.comment }
        Flow {
            width: parent.width
            visible: card.tags.length > 0
            spacing: 6
            Repeater {
                model: card.tags
                WinBadge { required property string modelData; text: modelData }
            }
        }
        Caption { width: parent.width; visible: card.note !== ""; wrapMode: Text.Wrap; text: `Note: ${card.note}${card.noteBy === "" ? "" : " · " + card.noteBy}` }
        Item {
            width: parent.width
            height: Math.max(Space.control, ways.height)
            CommandBar {
                id: ways
                x: -inset
                width: parent.width - end.width
                Command { visible: card.phone !== ""; icon.name: Icons.phone; font: card.wantsCall && !card.done ? Type.strong : Type.body; text: card.wantsCall ? `Call ${card.phone}` : `Call ${card.phone} (did not ask to be called)`; onClicked: card.feedback.call(card.ratingId) }
                Command { visible: card.phone !== ""; icon.name: Icons.chat; text: "WhatsApp"; onClicked: card.feedback.chat(card.ratingId) }
                Command { icon.name: Icons.note; text: card.note === "" ? "Add a note" : "Edit note"; onClicked: card.feedback.note(card.ratingId) }
            }
            Button { id: end; anchors.right: parent.right; icon.name: card.done ? "" : Icons.check; text: card.done ? "Not done yet" : "Mark as done"; onClicked: card.feedback.finish(card.ratingId) }
        }
    }
}
