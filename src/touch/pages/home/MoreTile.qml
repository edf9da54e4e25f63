import QtQuick
import Tillora.Kit
import Tillora.Touch

// One area of the program. The one that is needed most `leads`: it is larger, and green.
Pressable {
    id: tile
    required property var row                // {text, detail, icon}
    property bool leads: false
    readonly property color ink: leads ? "white" : Colors.ink
    implicitHeight: Math.max(84, 20 + picture.height + Space.small + name.implicitHeight + 12)
    text: row.text
    scale: down ? 0.97 : 1
    Behavior on scale { PressMotion { down: tile.down } }
    Accessible.description: row.detail
    background: Rectangle {
        radius: 8
        clip: true
        color: tile.leads ? Colors.action : tile.down || tile.hovered ? Colors.fill : Colors.raised
        border.width: tile.leads ? 0 : 1
        border.color: Colors.line
        Icon {
            anchors { right: parent.right; bottom: parent.bottom; margins: 4 }
            visible: tile.leads
            name: tile.row.icon
            size: 84
            color: "white"
            opacity: 0.1
        }
    }
    Rectangle {
        id: picture
        x: 12
        y: 12
        width: tile.leads ? 40 : 24
        height: width
        radius: Size.radius
        color: tile.leads ? "#2effffff" : "transparent"
        Icon {
            x: tile.leads ? 9 : 0
            anchors.verticalCenter: parent.verticalCenter
            name: tile.row.icon
            size: 22
            color: tile.leads ? "white" : Colors.brand
        }
    }
    Column {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 12; bottomMargin: 10 }
        Label {
            id: name
            width: parent.width
            height: implicitHeight
            wrapMode: Text.WordWrap          // a long word is drawn smaller
            maximumLineCount: 2
            fontSizeMode: Text.Fit           // HorizontalFit alone would rather shrink two words than wrap them
            minimumPixelSize: 11
            text: tile.text
            font: tile.leads ? Type.title : Type.smallStrong
            color: tile.ink
            Accessible.ignored: true
        }
        Label {
            width: parent.width
            visible: tile.leads && text !== ""
            wrapMode: Text.Wrap
            maximumLineCount: 3
            text: tile.row.detail
            font: Type.caption
            color: "#d5efe0"
            Accessible.ignored: true
        }
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
