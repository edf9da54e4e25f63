import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What stands there before the first rating: how guests come to send some.
ScrollPane {
    id: none
    required property FeedbackController feedback
    margin: Fit.margin(width)
    above: Space.medium
    below: Space.large
    spacing: Space.medium
    Card {
        visible: none.feedback.on
        EmptyState { icon: Icons.feedback; title: "No ratings yet"; message: "Feedback is on. Ratings from your website, table QRs and bills land here the moment a guest sends one." }
        Button { width: parent?.width ?? 0; visible: none.feedback.hasSite; main: true; icon.name: Icons.qr; text: "Print a feedback QR"; onClicked: none.feedback.showQr() }
        Item { width: 1; height: Space.small }
        Button { width: parent?.width ?? 0; visible: none.feedback.hasSite; text: "See what guests see"; onClicked: none.feedback.openSite() }
    }
    Caption { width: parent?.width ?? 0; visible: none.feedback.on; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: "Tip: bills that print the feedback QR get far more ratings than a table card alone." }
    Card {
        visible: !none.feedback.on
        EmptyState { icon: Icons.feedback; title: "Guests can't rate you yet"; message: "Turn on guest feedback and guests can rate their visit from your website, a table QR or the QR printed on their bill. Unhappy guests come to you, not to Google." }
        Button { width: parent?.width ?? 0; visible: none.feedback.mayTurnOn; main: true; text: "Turn on guest feedback"; onClicked: none.feedback.turnOn() }
        Caption { width: parent?.width ?? 0; visible: !none.feedback.mayTurnOn; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: "Ask the owner to turn it on in More → QR menu." }
    }
    Card {
        visible: !none.feedback.on
        Repeater {
            model: none.feedback.steps
            Item {
                id: step
                required property var modelData
                required property int index
                width: parent?.width ?? 0
                height: Math.max(24, words.height) + 12
                Rectangle {
                    width: 24
                    height: 24
                    radius: 12
                    color: step.modelData.done ? Colors.action : Colors.brandSoft
                    Label { anchors.centerIn: parent; visible: !step.modelData.done; text: step.index + 1; font: Type.tag; color: Colors.brandInk }
                    Icon { anchors.centerIn: parent; visible: step.modelData.done; name: Icons.check; size: 14; color: "white"; Accessible.name: "Done" }
                }
                Label { id: words; x: 36; y: 2; width: parent.width - x; wrapMode: Text.Wrap; text: step.modelData.text; font: Type.smallText; color: step.modelData.done ? Colors.muted : Colors.ink }
            }
        }
    }
}
