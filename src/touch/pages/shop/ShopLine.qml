import QtQuick
import Tillora.Kit
import Tillora.Touch

// One thing in the cart, how many of it, and what they come to. Drawn to the left it is taken out.
Item {
    id: line
    required property string productId
    required property string kind
    required property string title
    required property string picture
    required property string price
    required property string before
    required property string off
    required property string amount
    required property string problem
    required property int quantity
    required property bool canMore
    required property bool single
    signal chosen(int quantity)
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(76, words.height) + Size.target + 32
    clip: true
    Rectangle {
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        width: -body.x
        color: Colors.dangerSoft
        Icon { anchors.centerIn: parent; visible: parent.width > 40; name: Icons.bin; color: Colors.danger }
    }
    Item {
        id: body
        width: line.width
        height: line.height
        DragHandler {
            target: null
            yAxis.enabled: false
            onActiveTranslationChanged: if (active) body.x = Math.min(0, activeTranslation.x)
            onActiveChanged: {
                if (active)
                    return
                if (body.x < -0.4 * line.width)
                    line.chosen(0)
                body.x = 0
            }
        }
        ProductPicture { id: photo; x: 12; y: 12; width: 76; height: 76; radius: Size.radius; kind: line.kind; url: line.picture; iconSize: 26 }
        Column {
            id: words
            anchors { left: photo.right; leftMargin: Space.medium; right: parent.right; rightMargin: Space.medium }
            y: 12
            spacing: 2
            Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: line.title; font: Type.link }
            PriceLine { width: parent.width; price: line.price; before: line.before; off: line.off; font: Type.strong }
            Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: line.problem; font: Type.caption; color: Colors.danger }
        }
        Label { id: alone; x: 12; anchors { bottom: parent.bottom; bottomMargin: 10 } height: Size.target; visible: line.single; text: "One per order"; font: Type.caption; color: Colors.muted }
        IconButton { anchors { left: alone.right; leftMargin: Space.small; bottom: parent.bottom; bottomMargin: 10 } visible: line.single; icon.name: Icons.bin; icon.width: 18; ink: Colors.danger; text: "Remove"; onClicked: line.chosen(0) }
        Stepper {
            x: 12
            anchors { bottom: parent.bottom; bottomMargin: 10 }
            visible: !line.single
            text: line.quantity
            label: line.title
            isLast: line.quantity === 1
            canMore: line.canMore
            onLessWanted: line.chosen(line.quantity - 1)
            onMoreWanted: line.chosen(line.quantity + 1)
        }
        Label { anchors { right: parent.right; rightMargin: Space.medium; bottom: parent.bottom; bottomMargin: 10 } height: Size.target; text: line.amount; font: Type.section }
    }
}
