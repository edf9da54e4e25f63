import QtQuick
import Tillora.Windows

// A state in one or two words.
Rectangle {
    id: badge
    required property string text
    property int tone: Tint.Neutral
    implicitWidth: Math.ceil(name.implicitWidth) + 16
    implicitHeight: 22
    radius: 11
    color: WinPalette.toneFill[tone]
    Label {
        id: name
        anchors.fill: parent
        anchors.leftMargin: 8
        anchors.rightMargin: 8
        text: badge.text
        font: Type.captionStrong
        color: WinPalette.toneInk[badge.tone]
    }
}
