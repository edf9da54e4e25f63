import QtQuick
import Tillora.Kit
import Tillora.Touch

// One page of the menu. Held for half a second it can be carried to another place.
Item {
    id: tile
    required property int photoId
    required property int number
    required property string url
    required property string problem
    required property Item under              // the tile that one is carried over
    signal removed()
    signal carried(Item over)                 // nothing: it is let go
    signal dropped(int onPhotoId)
    z: hold.held ? 1 : 0
    Rectangle {                               // its place, while it is away
        anchors.fill: parent
        visible: hold.held
        radius: Size.radius
        color: Colors.fill
        border.color: Colors.line
    }
    Rectangle {
        id: picture
        width: tile.width
        height: tile.height
        radius: Size.radius
        color: Colors.fill
        opacity: hold.held ? 0.85 : 1
        Picture { anchors.fill: parent; radius: Size.radius; url: tile.url }
        Rectangle {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 2 }
            height: words.height + 10
            visible: tile.problem !== ""
            color: Colors.warningSoft
            Label { id: words; anchors.centerIn: parent; text: tile.problem; font: Type.tag; color: Colors.warning }
        }
        Rectangle {
            anchors { left: parent.left; bottom: parent.bottom; leftMargin: 6; bottomMargin: tile.problem === "" ? 6 : words.height + 18 }
            width: 24
            height: 24
            radius: 12
            color: Colors.band
            Label { anchors.centerIn: parent; text: tile.number; font: Type.tag; color: "white"; Accessible.ignored: true }
        }
        Rectangle {
            readonly property bool isTarget: tile.under === tile && !hold.held
            anchors.fill: parent
            radius: Size.radius
            color: "transparent"
            border.width: isTarget || tile.problem !== "" ? 3 : 1
            border.color: isTarget ? Colors.focus : tile.problem !== "" ? Colors.amber : Colors.line
        }
    }
    MouseArea {
        id: hold
        property bool held: false
        property point start
        anchors.fill: parent
        pressAndHoldInterval: 500
        preventStealing: held
        Accessible.role: Accessible.Graphic
        Accessible.name: `Page ${tile.number}`
        onPressAndHold: mouse => {
            start = Qt.point(mouse.x, mouse.y)
            held = true
        }
        onPositionChanged: mouse => {
            if (!held)
                return
            picture.x = mouse.x - start.x
            picture.y = mouse.y - start.y
            const place = tile.mapToItem(tile.parent, mouse.x, mouse.y)
            tile.carried(tile.parent.childAt(place.x, place.y))
        }
        onReleased: {
            const onto = tile.under as MenuPhotoTile
            letGo()
            if (onto && onto !== tile)
                tile.dropped(onto.photoId)
        }
        onCanceled: letGo()
        function letGo(): void {
            held = false
            picture.x = 0
            picture.y = 0
            tile.carried(null)
        }
    }
    IconButton {
        anchors { top: parent.top; right: parent.right }
        visible: !hold.held
        icon.name: Icons.close
        icon.width: 16
        ink: "white"
        text: `Remove photo ${tile.number}`
        onClicked: tile.removed()
        background: Item { Rectangle { anchors.centerIn: parent; width: 26; height: 26; radius: 13; color: Colors.band } }
    }
}
