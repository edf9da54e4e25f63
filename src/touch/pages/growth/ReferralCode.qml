import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The code that an owner gives to others. A tap copies it.
Rectangle {
    id: card
    required property ReferEarnController partner
    readonly property color quiet: "#a9c4b4"
    width: parent.width
    height: words.height + 32
    radius: 8
    color: Colors.band
    Column {
        id: words
        x: Space.large
        y: 16
        width: parent.width - 2 * x
        spacing: 6
        Label { width: parent.width; wrapMode: Text.Wrap; text: card.partner.promise; font: Type.sheet; color: "white"; Accessible.role: Accessible.Heading }
        Label { width: parent.width; wrapMode: Text.Wrap; text: "Share your code with restaurant owners you know."; font: Type.small; color: card.quiet }
        Label { topPadding: 6; text: "YOUR CODE"; font: Type.tag; color: card.quiet }
        Pressable {
            id: box
            width: parent.width
            height: Math.max(60, code.implicitHeight + 24)
            text: "Copy code"
            Accessible.description: card.partner.code
            onClicked: card.partner.copy()
            background: Rectangle { radius: Size.radius; color: box.down ? "#33ffffff" : "#1fffffff" }
            Label {
                id: code
                x: 16
                width: parent.width - 2 * x - 28
                height: parent.height
                text: card.partner.code
                font { family: Type.family; pixelSize: Type.sheet.pixelSize; weight: Font.Bold; letterSpacing: 3 }
                fontSizeMode: Text.HorizontalFit
                color: "white"
                Accessible.ignored: true
            }
            Icon { anchors { right: parent.right; rightMargin: 16; verticalCenter: parent.verticalCenter } name: Icons.copy; size: 20; color: "white" }
            FocusRing { shown: box.visualFocus }
        }
    }
}
