import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Something off one product for this person, and how long they have it. Nothing once that is over.
Rectangle {
    id: card
    required property ProductController shop
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(words.height, time.height) + 28
    visible: shop.comeback !== ""
    radius: 8
    color: Colors.band
    Icon { id: picture; x: Space.large; anchors.verticalCenter: parent.verticalCenter; name: Icons.gift; size: 28; color: Colors.accent }
    Column {
        id: words
        anchors { left: picture.right; leftMargin: Space.medium; right: time.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; wrapMode: Text.Wrap; text: `${card.shop.comeback} off, just for you`; font: Type.strong; color: "white" }
        Label { width: parent.width; wrapMode: Text.Wrap; text: "On top of any offer, applied at checkout."; font: Type.caption; color: "white" }
    }
    Column {
        id: time
        anchors { right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
        Label { anchors.right: parent.right; text: "Ends in"; font: Type.hint; color: "#a9c4b4" }
        Label { width: digits.width; horizontalAlignment: Text.AlignRight; text: card.shop.comebackLeft; font: Type.link; color: "white"; TextMetrics { id: digits; font: Type.link; text: "00:00:000" } }
    }
}
