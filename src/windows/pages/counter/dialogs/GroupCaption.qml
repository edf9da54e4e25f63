import QtQuick
import Tillora.Windows

// The name of what belongs together in a dialog.
Label {
    font: Qt.font({family: Type.family, pixelSize: 12, weight: Font.DemiBold, letterSpacing: 0.4, capitalization: Font.AllUppercase})
    color: WinPalette.textSecondary
}
