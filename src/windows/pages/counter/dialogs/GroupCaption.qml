import QtQuick
import Tillora.Windows

// The name of what belongs together in a dialog.
Label {
    font: Type.group
    color: WinPalette.textSecondary
}
