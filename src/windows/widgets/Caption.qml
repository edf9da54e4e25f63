import QtQuick
import Tillora.Windows

// A secondary line of small text.
Label {
    font: Type.caption
    color: WinPalette.textSecondary
}
