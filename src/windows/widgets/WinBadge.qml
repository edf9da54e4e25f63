import QtQuick
import Tillora.Windows

// A state in one or two words. In a list the usual one is `plain`, so that the others stand out.
Rectangle {
    id: badge
    required property string text
    property int tone: Tint.Neutral
    property bool plain: false
    property alias elide: name.elide
    implicitWidth: Math.ceil(name.implicitWidth) + 16
    implicitHeight: 22
    radius: 11
    color: plain ? "transparent" : WinPalette.toneFill[tone]
    Label {
        id: name
        anchors.fill: parent
        anchors.leftMargin: 8
        anchors.rightMargin: 8
        text: badge.text
        font: badge.plain ? Type.caption : Type.captionStrong
        color: WinPalette.toneInk[badge.tone]
    }
}
