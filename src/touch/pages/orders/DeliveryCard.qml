pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What an app or a rider had to do with a bill: facts, and the steps with their times.
SettingsCard {
    id: part
    required property var card               // {title, tag, tone, rows, steps, note}; without a title there is nothing to tell
    property bool tracked: false             // the customer can follow the rider
    signal shared()
    visible: !!card.title

    Item {
        width: parent.width
        height: Math.max(title.height, state.height)
        Label { id: title; width: parent.width - state.width - Space.small; text: part.card.title ?? ""; font: Type.section; Accessible.role: Accessible.Heading }
        Tag { id: state; anchors.right: parent.right; margin: 4; text: part.card.tag ?? ""; tone: part.card.tone ?? Tint.Neutral }
    }
    Column {
        width: parent.width
        Repeater {
            model: part.card.rows ?? []
            FactRow {}
        }
    }
    Divider { width: parent.width; visible: steps.count > 0; color: Colors.line }
    Column {
        width: parent.width
        visible: steps.count > 0
        Repeater {
            id: steps
            model: part.card.steps ?? []
            Item {
                id: step
                required property var modelData
                required property int index
                readonly property bool last: index === steps.count - 1
                width: parent.width
                height: name.height + 10
                Rectangle { x: 4; y: 10; width: 2; height: parent.height; visible: !step.last; color: Colors.line }
                Rectangle { y: 6; width: 10; height: 10; radius: 5; color: !step.last ? Colors.line : step.modelData.tone === Tint.Danger ? Colors.danger : Colors.brand }
                Label { id: name; x: 24; width: parent.width - x - time.width - Space.small; text: step.modelData.label; font: step.last ? Type.smallStrong : Type.small; color: step.last ? Colors.ink : Colors.inkSoft }
                Caption { id: time; anchors.right: parent.right; text: step.modelData.value }
            }
        }
    }
    Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: part.card.note ?? "" }
    Button {
        width: parent.width
        visible: part.tracked
        icon.name: Icons.share
        text: "Share tracking link"
        onClicked: part.shared()
    }
}
