import QtQuick
import Tillora.Kit
import Tillora.Touch

// How a notification will look on this device.
Rectangle {
    id: card
    required property var notice             // {from, title, body}
    height: words.height + 28
    radius: Size.radius
    color: Colors.fill
    border.color: Colors.line
    Column {
        id: words
        x: Space.large
        y: 14
        width: parent.width - 2 * x
        spacing: 2
        Caption { width: parent.width; text: card.notice.from ?? "" }
        Label { width: parent.width; wrapMode: Text.Wrap; text: card.notice.title ?? ""; font: Type.strong }
        Label { width: parent.width; wrapMode: Text.Wrap; text: card.notice.body ?? "" }
    }
}
