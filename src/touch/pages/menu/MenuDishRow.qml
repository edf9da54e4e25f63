import QtQuick
import Tillora.Kit
import Tillora.Touch

// A dish of the menu: what it costs and where it is cooked, its star, and whether it is in stock.
Pressable {
    id: row
    required property MenuController menu
    required property real margin
    required property string dishId
    required property string name
    required property string food
    required property string photo
    required property string detail
    required property bool active
    required property bool favourite
    required property int index
    text: name
    visible: index >= 0                      // one that is gone waits to be used again
    implicitHeight: Math.max(72, words.height + 24)
    background: Rectangle {
        color: row.down || row.hovered ? Colors.fill : "transparent"
        Divider { anchors.bottom: parent.bottom; x: row.margin; width: parent.width - 2 * x }
    }
    PhotoThumb {
        id: picture
        x: row.margin
        anchors.verticalCenter: parent.verticalCenter
        opacity: row.active ? 1 : 0.5
        size: 44
        url: row.photo
        iconName: Icons.menu
    }
    Column {
        id: words
        anchors { left: picture.right; leftMargin: Space.medium; right: star.left; verticalCenter: parent.verticalCenter }
        spacing: 2
        Row {
            width: parent.width
            spacing: 6
            FoodMark {
                id: mark
                y: 3
                visible: row.food !== ""
                type: row.food
            }
            Label {
                width: Math.min(implicitWidth, parent.width - (mark.visible ? mark.width + parent.spacing : 0))
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: row.name
                font: Type.strong
                color: row.active ? Colors.ink : Colors.muted
                Accessible.ignored: true
            }
        }
        Tag { text: row.active ? "" : "Out of stock"; tone: Tint.Warning }
        Caption {
            width: parent.width
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: Fit.parts(row.detail)
            Accessible.name: row.detail
        }
    }
    IconButton {
        id: star
        anchors { right: stock.left; verticalCenter: parent.verticalCenter }
        enabled: row.menu.canEdit
        icon.name: row.favourite ? Icons.starred : Icons.favourite
        icon.width: 20
        ink: row.favourite ? Colors.amber : Colors.quiet
        text: row.favourite ? "Remove favourite" : "Make favourite"
        onClicked: row.menu.toggleFavourite(row.dishId)
    }
    Switch {
        id: stock
        anchors { right: parent.right; rightMargin: row.margin - 7; verticalCenter: parent.verticalCenter }
        enabled: row.menu.canEdit
        label: `${row.name} in stock`
        value: row.active
        onChanged: value => row.menu.setActive(row.dishId, value)
    }
    FocusRing { shown: row.visualFocus; inside: true }
}
