import QtQuick
import Tillora.Kit
import Tillora.Windows

// A small picture, or a sign of what it is a picture of. Its tone may tell how an entry stands.
Rectangle {
    id: thumb
    property string url
    required property string icon
    required property int size
    property int tone: Tint.Success
    implicitWidth: size
    implicitHeight: size
    radius: 6
    color: WinPalette.toneFill[tone]
    Icon {
        anchors.centerIn: parent
        visible: picture.status !== Image.Ready
        size: thumb.size < 32 ? Math.round(0.45 * thumb.size) : Math.max(16, Math.round(0.45 * thumb.size))
        name: thumb.icon
        color: WinPalette.toneInk[thumb.tone]
    }
    Picture {
        id: picture
        anchors.fill: parent
        radius: 6
        url: thumb.url
    }
}
