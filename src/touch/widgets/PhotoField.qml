import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The photo of a dish, a customer and the like. A tap chooses another one or takes it away.
Pressable {
    id: field
    required property string url             // of the stored photo
    required property var target             // the controller's PhotoTarget
    property int size: 96
    readonly property PhotoChoice photo: PhotoChoice {
        url: field.url
        target: field.target
    }
    implicitWidth: size
    implicitHeight: size
    text: "Photo"
    onClicked: if (!photo.busy) ways.open()
    background: Rectangle {
        radius: Size.radius
        color: field.down ? Colors.line : Colors.fill
    }
    Column {
        anchors.centerIn: parent
        visible: field.photo.shown === ""
        spacing: Space.tiny
        Icon { anchors.horizontalCenter: parent.horizontalCenter; name: Icons.camera; size: 24; color: Colors.muted }
        Caption { text: "Add photo"; Accessible.ignored: true }
    }
    Icon { anchors.centerIn: parent; visible: picture.failed; name: Icons.camera; size: 24; color: Colors.quiet }
    Picture {
        id: picture
        anchors.fill: parent
        radius: Size.radius
        url: field.photo.shown
    }
    BusyCover { shown: field.photo.busy }
    FocusRing { shown: field.visualFocus }
    PictureSheet {
        id: ways
        canRemove: field.photo.shown !== ""
        onChosen: field.photo.pick()
        onRemoved: field.photo.remove()
    }
}
