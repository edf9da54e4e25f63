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
    property Item board                      // over all tiles, for the one that is carried
    signal removed()
    signal dropped(int onPhotoId)
    readonly property bool carried: hold.held
    DropArea {
        id: target
        anchors.fill: parent
        keys: ["menu photo"]
        enabled: !tile.carried
    }
    Rectangle {
        id: picture
        readonly property int photoId: tile.photoId
        width: tile.width
        height: tile.height
        radius: Size.radius
        color: Colors.fill
        opacity: tile.carried ? 0.85 : 1
        Drag.active: tile.carried
        Drag.keys: ["menu photo"]
        Drag.hotSpot: Qt.point(width / 2, height / 2)
        states: State {
            when: tile.carried
            ParentChange { target: picture; parent: tile.board }
            PropertyChanges { picture.z: 1 }
        }
        Picture { anchors.fill: parent; radius: Size.radius; url: tile.url }
        Rectangle {
            anchors { bottom: parent.bottom; margins: 2; left: parent.left; right: parent.right }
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
            Label { anchors.centerIn: parent; text: tile.number; font: Type.tag; color: "white" }
        }
        Rectangle {
            anchors.fill: parent
            radius: Size.radius
            color: "transparent"
            border.width: target.containsDrag || tile.problem !== "" ? 3 : 1
            border.color: target.containsDrag ? Colors.focus : tile.problem !== "" ? Colors.amber : Colors.line
        }
    }
    Rectangle {
        anchors.fill: parent
        visible: tile.carried
        radius: Size.radius
        color: Colors.fill
        border.color: Colors.line
    }
    MouseArea {
        id: hold
        property bool held: false
        anchors.fill: parent
        pressAndHoldInterval: 500
        preventStealing: held
        drag.target: held ? picture : undefined
        onPressAndHold: held = true
        onReleased: {
            const onto = picture.Drag.target as DropArea
            held = false
            picture.x = 0
            picture.y = 0
            if (onto)
                tile.dropped((onto.parent as MenuPhotoTile).photoId)
        }
        onCanceled: {
            held = false
            picture.x = 0
            picture.y = 0
        }
    }
    IconButton {
        anchors { top: parent.top; right: parent.right }
        visible: !tile.carried
        icon.name: Icons.close
        icon.width: 16
        ink: "white"
        text: `Remove photo ${tile.number}`
        onClicked: tile.removed()
        background: Item { Rectangle { anchors.centerIn: parent; width: 26; height: 26; radius: 13; color: Colors.band } }
    }
}
