pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What guests mention, the most frequent first.
Card {
    id: card
    required property var tags               // {text, count, share}
    property string subtitle
    property bool bad: false
    visible: tags.length > 0
    Caption { width: parent?.width ?? 0; visible: text !== ""; bottomPadding: Space.small; text: card.subtitle }
    Repeater {
        model: card.tags
        Column {
            id: line
            required property var modelData
            width: parent?.width ?? 0
            bottomPadding: Space.medium
            spacing: 4
            Item {
                width: parent.width
                height: name.height
                Label { id: name; width: parent.width - number.width - Space.small; text: line.modelData.text }
                Label { id: number; anchors.right: parent.right; text: line.modelData.count; font: Type.link }
            }
            ShareBar { implicitHeight: 6; share: line.modelData.share; fill: card.bad ? Colors.alarm : Colors.focus }
        }
    }
}
