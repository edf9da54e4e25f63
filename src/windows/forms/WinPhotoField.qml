import QtQuick
import Tillora.Kit
import Tillora.Windows

// The photo of a dish or category: a tile to press, and a way to take the photo away.
Column {
    id: field
    required property string url         // of the stored photo
    required property var target         // the controller's PhotoTarget
    readonly property PhotoChoice photo: PhotoChoice {
        url: field.url
        target: field.target
    }
    spacing: Space.tiny
    PushButton {
        id: tile
        width: 84
        height: 84
        text: "Photo"
        onClicked: field.photo.pick()
        background: Rectangle {
            radius: 8
            color: tile.hovered ? WinPalette.selected : WinPalette.hover
            border.color: WinPalette.stroke
        }
        Column {
            anchors.centerIn: parent
            visible: field.photo.shown === ""
            spacing: Space.tiny
            Icon {
                anchors.horizontalCenter: parent.horizontalCenter
                size: 20
                name: Icons.camera
                color: WinPalette.textSecondary
            }
            Caption {
                text: "Add photo"
                Accessible.ignored: true
            }
        }
        Icon {
            anchors.centerIn: parent
            visible: picture.failed
            size: 20
            name: Icons.picture
            color: WinPalette.textTertiary
        }
        Picture {
            id: picture
            anchors { fill: parent; margins: 1 }
            radius: 7
            url: field.photo.shown
        }
        Rectangle {
            anchors.fill: parent
            visible: field.photo.busy
            radius: 8
            color: "#88ffffff"
            ProgressRing {
                anchors.centerIn: parent
                size: 22
            }
        }
        FocusRing { shown: tile.visualFocus; around: 8 }
        Tip {
            text: field.photo.shown === "" ? "Choose a file" : "Change photo"
            wanted: tile.hovered || tile.visualFocus
        }
    }
    LinkButton {
        visible: field.photo.shown !== "" && !field.photo.busy
        danger: true
        font: Type.caption
        text: "Remove photo"
        onClicked: field.photo.remove()
    }
}
