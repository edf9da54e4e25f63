import QtQuick
import Tillora.Kit
import Tillora.Touch

// Money or points that came or went, below their day where that is another one than above: red costs, green is good.
Column {
    id: line
    required property var entry              // {title, detail, amount, sign, icon, reversed, struck, held}; struck: the amount, too; held: it can't be had yet
    property string heading
    property string sum                      // of all below it
    property bool opens: false               // what there is to know about it
    signal opened()
    width: parent?.width ?? 0
    SectionLabel {
        width: parent.width
        visible: text !== ""
        topPadding: Space.small
        text: line.heading
        Label { anchors { right: parent.right; bottom: parent.bottom } text: line.sum; font: Type.smallStrong; color: Colors.inkSoft }
    }
    Pressable {
        id: row
        readonly property color ink: line.entry.sign > 0 ? Colors.danger : line.entry.sign < 0 ? Colors.brand : Colors.ink
        width: parent.width
        height: Math.max(60, words.height + 20)
        enabled: line.opens
        text: line.entry.title
        Accessible.description: `${line.entry.detail}, ${line.entry.amount}`
        onClicked: line.opened()
        background: Rectangle {
            color: row.down ? Colors.fill : "transparent"
            Divider { x: 50; width: parent.width - x; visible: line.heading === "" && line.y > 0 }
        }
        Rectangle {
            id: picture
            readonly property bool plain: line.entry.reversed || line.entry.sign === 0
            anchors.verticalCenter: parent.verticalCenter
            width: 38
            height: 38
            radius: Size.radius
            color: plain ? Colors.fill : line.entry.sign > 0 ? Colors.dangerSoft : Colors.brandSoft
            Icon { anchors.centerIn: parent; name: line.entry.icon; size: 18; color: picture.plain ? Colors.muted : row.ink }
        }
        Column {
            id: words
            anchors { left: picture.right; leftMargin: Space.medium; right: amount.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
            spacing: 1
            Row {
                width: parent.width
                spacing: 6
                Label {
                    width: Math.min(implicitWidth, words.width - (tag.visible ? tag.width + 6 : 0))
                    wrapMode: Text.Wrap
                    maximumLineCount: 2
                    text: line.entry.title
                    font { family: Type.family; pixelSize: Type.body.pixelSize; weight: Font.Medium; strikeout: line.entry.reversed }
                    color: line.entry.reversed ? Colors.muted : Colors.ink
                    Accessible.ignored: true
                }
                Tag { id: tag; anchors.verticalCenter: parent.verticalCenter; text: line.entry.reversed ? "Reversed" : "" }
            }
            Caption { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: Fit.parts(line.entry.detail); Accessible.ignored: true }
        }
        Label {
            id: amount
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            text: line.entry.amount
            font { family: Type.family; pixelSize: Type.strong.pixelSize; weight: Type.strong.weight; strikeout: line.entry.struck ?? false }
            color: line.entry.struck || line.entry.held ? Colors.muted : row.ink
            Accessible.ignored: true
        }
        FocusRing { shown: row.visualFocus; inside: true }
    }
}
