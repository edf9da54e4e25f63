pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What the ratings say together, and who of the guests should hear from us.
ScrollPane {
    id: overview
    required property FeedbackController feedback
    readonly property bool isEnough: feedback.count >= 5
    signal allWanted()                       // the unhappy ones
    margin: Fit.margin(width)
    below: Space.large
    spacing: Space.medium
    Card {
        visible: !overview.feedback.on
        color: Colors.warningSoft
        Label { width: parent?.width ?? 0; wrapMode: Text.Wrap; text: "Feedback is off, so guests cannot send new ratings. These are from before."; color: Colors.warning }
        TextButton { visible: overview.feedback.mayTurnOn; text: "Turn on"; onClicked: overview.feedback.turnOn() }
    }
    FirstRatings { visible: !overview.isEnough; count: overview.feedback.count }
    ScoreBand { visible: overview.isEnough; feedback: overview.feedback }
    Card {
        visible: !overview.isEnough
        title: "So far"
        Repeater {
            model: overview.feedback.newest
            RatingLine { feedback: overview.feedback }
        }
    }
    Card {
        visible: !overview.isEnough && overview.feedback.wantsBillQr
        title: "Print the feedback QR on bills"
        action: "Set up"
        onActionWanted: overview.feedback.setUpBills()
        Caption { width: parent?.width ?? 0; wrapMode: Text.Wrap; text: "Every guest who pays sees it." }
    }
    Card {
        visible: overview.isEnough && overview.feedback.waitingCount > 0
        title: `Needs attention · ${overview.feedback.waitingCount}`
        action: "See all"
        onActionWanted: overview.allWanted()
        Repeater {
            model: overview.feedback.waiting
            RatingLine { feedback: overview.feedback }
        }
    }
    TagBars { visible: overview.isEnough && tags.length > 0; title: "What to fix"; subtitle: "from 1–3★ ratings"; tags: overview.feedback.complaints; bad: true }
    TagBars { visible: overview.isEnough && tags.length > 0; title: "What guests love"; tags: overview.feedback.praise }
    RatingSources { visible: overview.isEnough && sources.length > 0; sources: overview.feedback.sources }
}
