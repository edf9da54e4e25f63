pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What was read in all, what needs a look, and the GST of new dishes.
Rectangle {
    id: card
    required property MenuReviewController review
    width: parent?.width ?? 0
    height: all.height + 32
    radius: 8
    color: Colors.raised
    border.color: Colors.line
    Column {
        id: all
        x: Space.large
        y: Space.large
        width: parent.width - 2 * x
        spacing: Space.medium
        Column {
            width: parent.width
            spacing: 2
            Label { width: parent.width; text: card.review.summary; font: Type.title; Accessible.role: Accessible.Heading }
            Caption { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(card.review.source); font: Type.smallText; Accessible.name: card.review.source }
        }
        Repeater {
            model: card.review.notes
            Rectangle {
                id: note
                required property var modelData
                width: all.width
                height: words.height + 20
                radius: Size.radius
                color: modelData.warns ? Colors.warningSoft : Colors.fill
                Remark {
                    id: words
                    x: 12
                    y: 10
                    width: parent.width - 24
                    iconName: note.modelData.warns ? Icons.warning : Icons.info
                    text: note.modelData.text
                    ink: note.modelData.warns ? Colors.warning : Colors.inkSoft
                }
            }
        }
        Column {
            width: parent.width
            visible: card.review.rates.length > 0
            spacing: Space.tiny
            Label { text: "GST on new items"; font: Type.small; color: Colors.inkSoft }
            Flow {
                width: parent.width
                spacing: Space.small
                Repeater {
                    model: card.review.rates
                    Chip {
                        required property var modelData
                        text: modelData.text
                        chosen: modelData.value === card.review.rate
                        onClicked: card.review.rate = modelData.value
                    }
                }
            }
        }
    }
}
