import QtQuick
import Tillora.Windows

// The initials of a person or restaurant; the name is read out by what stands beside it.
Rectangle {
    id: tile
    required property string text
    property int size: 32
    property bool accent: false
    property bool quiet: false           // where many stand below each other
    property bool round: false
    implicitWidth: size
    implicitHeight: size
    radius: round ? size / 2 : size / 5
    color: accent ? WinPalette.accent : quiet ? WinPalette.selected : WinPalette.successFill
    Text {
        anchors.centerIn: parent
        text: tile.text
        textFormat: Text.PlainText
        font.family: Type.family
        font.pixelSize: Math.round(0.38 * tile.size)
        font.weight: Font.DemiBold
        color: tile.accent ? WinPalette.onAccent : tile.quiet ? WinPalette.textSecondary : WinPalette.successInk
        Accessible.ignored: true
    }
}
