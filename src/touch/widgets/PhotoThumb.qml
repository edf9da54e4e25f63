import QtQuick
import Tillora.Kit
import Tillora.Touch

// A small picture, or what it is a picture of.
Rectangle {
    id: thumb
    required property string url
    required property string iconName
    required property int size
    implicitWidth: size
    implicitHeight: size
    radius: Size.radius
    color: Colors.brandSoft
    Icon {
        anchors.centerIn: parent
        visible: picture.status !== Image.Ready
        name: thumb.iconName
        size: Math.round(0.45 * thumb.size)
        color: Colors.brandInk
    }
    Picture {
        id: picture
        anchors.fill: parent
        radius: Size.radius
        url: thumb.url
    }
}
