import QtQuick
import Tillora.Kit
import Tillora.Touch

// An offer of the shop: what it gives, and how long it holds. One that brings a picture of its own says it all there.
Pressable {
    id: card
    required property var offer              // {kind, title, detail, brief, welcome, picture}
    property bool compact: false             // quiet, beside other things; it can be sent away
    readonly property color ink: compact ? Colors.ink : "white"
    signal hidden()
    text: offer.title
    Accessible.description: offer.detail
    scale: down ? 0.98 : 1
    Behavior on scale { PressMotion { down: card.down } }
    background: Rectangle {
        radius: 8
        color: card.compact ? Colors.raised : Colors.band
        border.width: card.compact ? 1 : 0
        border.color: Colors.line
        Icon { anchors { right: parent.right; rightMargin: card.compact ? 52 : Space.large; verticalCenter: parent.verticalCenter } name: card.offer.welcome ? Icons.gift : Icons.offers; size: card.compact ? 24 : 44; color: card.compact ? Colors.brand : Colors.accent }
    }
    Column {
        x: Space.large
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width - x - (card.compact ? 92 : 76)
        visible: !photo.visible
        Label { width: parent.width; visible: !card.compact; text: Fit.parts(card.offer.kind); font: Type.caption; color: "#a9c4b4" }
        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: card.compact ? 1 : 2; text: card.offer.title; font: card.compact ? Type.smallStrong : Type.title; color: card.ink; Accessible.ignored: true }
        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: card.compact ? 1 : 2; text: card.compact ? card.offer.brief : card.offer.detail; font: card.compact ? Type.caption : Type.smallText; color: card.compact ? Colors.inkSoft : "white"; Accessible.ignored: true }
    }
    Picture { id: photo; anchors.fill: parent; visible: status === Image.Ready; radius: 8; url: card.offer.picture }
    IconButton {
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        visible: card.compact
        icon.name: Icons.close
        icon.width: 18
        ink: Colors.muted
        text: "Hide"
        onClicked: card.hidden()
    }
    FocusRing { shown: card.visualFocus; around: 8 }
}
