import QtQuick
import Tillora.Windows

// An amount, cancelled ones struck through.
Label {
    property bool struck: false
    property color ink: WinPalette.text
    font: struck ? Type.struck : Type.strong
    color: struck ? WinPalette.textTertiary : ink
    horizontalAlignment: Text.AlignRight
}
