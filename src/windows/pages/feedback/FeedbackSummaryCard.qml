pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// How the ratings spread, and what guests mention.
CardSurface {
    id: card
    required property FeedbackController feedback
    implicitHeight: column.height + 2 * Space.large
    Column {
        id: column
        x: Space.large
        y: Space.large
        width: parent.width - 2 * x
        spacing: Space.small
        Row {
            spacing: 6
            Label { id: figure; text: card.feedback.average; font: Type.total }
            Label { anchors.baseline: figure.baseline; text: "★"; font: Type.title; color: WinPalette.egg }
            Label { anchors.baseline: figure.baseline; text: card.feedback.from; color: WinPalette.textSecondary }
        }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: Type.inParts(card.feedback.recent) }
        Item { width: 1; height: Space.tiny }
        Repeater {
            model: card.feedback.stars
            Item {
                id: star
                required property var modelData
                width: column.width
                height: 18
                Caption { id: name; width: 28; anchors.verticalCenter: parent.verticalCenter; text: star.modelData.text }
                WinMeter {
                    anchors { left: name.right; right: number.left; verticalCenter: parent.verticalCenter }
                    implicitHeight: 6
                    fraction: star.modelData.share
                    ink: star.modelData.good ? WinPalette.accent : WinPalette.danger
                }
                Label { id: number; anchors { right: parent.right; verticalCenter: parent.verticalCenter } width: 36; horizontalAlignment: Text.AlignRight; text: star.modelData.count; font: Type.captionStrong }
            }
        }
        Column {
            width: parent.width
            visible: card.feedback.tags.length > 0
            topPadding: Space.tiny
            spacing: Space.small
            Divider { width: parent.width }
            Label { topPadding: Space.tiny; text: "What guests mention"; font: Type.strong }
            Flow {
                width: parent.width
                spacing: 6
                Repeater {
                    model: card.feedback.tags
                    WinBadge { required property var modelData; text: `${modelData.text} · ${modelData.count}`; tone: modelData.good ? Tint.Success : Tint.Warning }
                }
            }
        }
    }
}
