import QtQuick
import Tillora.Kit
import Tillora.Windows

// A small picture, or what it is a picture of.
Rectangle {
    id: thumb
    property string url
    required property string icon
    required property int size
    implicitWidth: size
    implicitHeight: size
    radius: 6
    color: WinPalette.successFill
    Icon {
        anchors.centerIn: parent
        visible: picture.status !== Image.Ready
        size: Math.round(0.45 * thumb.size)
        name: thumb.icon
        color: WinPalette.successInk
    }
    Picture {
        id: picture
        anchors.fill: parent
        radius: 6
        url: thumb.url
    }
}
