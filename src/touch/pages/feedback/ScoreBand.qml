pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Pages
import Tillora.Touch

// How guests rate the restaurant, and whether it gets better.
Rectangle {
    id: band
    required property FeedbackController feedback
    readonly property var score: feedback.score
    readonly property color quiet: "#a9c4b4"
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 32
    radius: 8
    color: Colors.band
    Column {
        id: all
        x: 16
        y: 16
        width: parent.width - 2 * x
        Item {
            width: parent.width
            height: Math.max(words.height, beside.height)
            Column {
                id: words
                width: parent.width - beside.width - 12
                Label { text: band.score.label; font: Type.small; color: band.quiet }
                Row {
                    spacing: 4
                    Label { text: band.score.value; font: Type.figure; color: "white" }
                    Label { height: parent.height; text: "★"; font: Type.sheet; color: "#f2c14e"; Accessible.ignored: true }
                }
                Label { width: parent.width; wrapMode: Text.Wrap; text: band.score.trend; font: Type.small; color: band.score.direction > 0 ? Colors.accent : band.score.direction < 0 ? "#f2c14e" : band.quiet }
            }
            Column {
                id: beside
                anchors.right: parent.right
                Label { anchors.right: parent.right; text: `${band.feedback.count} ratings`; font: Type.strong; color: "white" }
                Label { anchors.right: parent.right; text: `${band.feedback.average} all time`; font: Type.small; color: band.quiet }
            }
        }
        Row {
            id: bars
            width: parent.width
            height: 80
            spacing: 6
            Accessible.role: Accessible.Graphic
            Accessible.name: "Weekly average, last 8 weeks"
            Repeater {
                model: band.feedback.weeks
                Item {
                    id: week
                    required property real modelData
                    required property int index
                    width: (bars.width - 42) / 8
                    height: bars.height
                    Rectangle {
                        anchors.bottom: parent.bottom
                        width: parent.width
                        height: week.modelData > 0 ? (week.modelData - 1) / 4 * 56 + 8 : 4
                        radius: 3
                        color: week.modelData > 0 ? Colors.accent : "white"
                        opacity: week.modelData <= 0 ? 0.25 : week.index === 7 ? 1 : 0.45
                    }
                }
            }
        }
        Item {
            width: parent.width
            height: 24
            Label { y: 6; text: "8 weeks ago"; font: Type.hint; color: band.quiet }
            Label { anchors.right: parent.right; y: 6; text: "This week"; font: Type.hint; color: band.quiet }
        }
    }
}
