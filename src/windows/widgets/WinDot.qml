import QtQuick
import Tillora.Windows

Rectangle {
    property int tone: Tint.Neutral
    implicitWidth: 8
    implicitHeight: 8
    radius: 4
    color: WinPalette.toneDot[tone]
}
