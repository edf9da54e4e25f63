import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One dish that was read. Its box adds it or not, a tap beside that puts it right.
Column {
    id: entry
    required property int rowId
    required property string category
    required property bool newCategory
    required property string name
    required property string price
    required property bool hasPrice
    required property string note
    required property bool unsure
    required property string foodType
    required property string mark
    required property int tone
    required property bool ticked
    required property bool struck
    property int margin: Space.large
    signal toggled()
    signal opened()
    Item {
        width: parent.width
        height: visible ? heading.height + 24 : 0
        visible: entry.category !== ""
        Label {
            id: heading
            x: entry.margin
            anchors { bottom: parent.bottom; bottomMargin: 4 }
            width: Math.min(implicitWidth, parent.width - 2 * x - (fresh.visible ? fresh.width + Space.small : 0))
            text: entry.category
            font: Type.section
            Accessible.role: Accessible.Heading
        }
        Tag {
            id: fresh
            anchors { left: heading.right; leftMargin: Space.small; verticalCenter: heading.verticalCenter }
            visible: entry.newCategory
            text: "New category"
            tone: Tint.Success
        }
    }
    Pressable {
        id: row
        width: parent.width
        height: Math.max(Size.entry, words.height + 20)
        text: entry.name
        Accessible.description: `${entry.price}. ${entry.mark}`
        onClicked: entry.opened()
        background: Rectangle {
            color: row.down || row.hovered ? Colors.fill : "transparent"
            Divider { anchors { left: parent.left; leftMargin: entry.margin; right: parent.right; rightMargin: entry.margin; bottom: parent.bottom } }
        }
        TickBox {
            id: box
            x: entry.margin - 11
            anchors.verticalCenter: parent.verticalCenter
            text: `Add ${entry.name}`
            ticked: entry.ticked
            onClicked: entry.toggled()
        }
        FoodMark { id: food; anchors.left: box.right; y: words.y + 5; size: 12; type: entry.foodType }
        Column {
            id: words
            anchors { left: food.right; leftMargin: 6; right: state.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: entry.name
                font { family: Type.family; pixelSize: Type.strong.pixelSize; weight: Font.Bold; strikeout: entry.struck }
                color: entry.ticked ? Colors.ink : Colors.muted
                Accessible.ignored: true
            }
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: entry.price
                font: Type.smallText
                color: entry.hasPrice ? Colors.inkSoft : Colors.danger
                Accessible.ignored: true
            }
            Caption {
                width: parent.width
                visible: text !== ""
                text: entry.note
                color: entry.unsure ? Colors.warning : Colors.muted
            }
        }
        Tag {
            id: state
            anchors { right: parent.right; rightMargin: entry.margin; verticalCenter: parent.verticalCenter }
            maximumWidth: 130
            text: entry.mark
            tone: entry.tone
        }
        FocusRing { shown: row.visualFocus; inside: true }
    }
}
