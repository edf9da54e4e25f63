import QtQuick
import Tillora.Windows

// Explains the group above it.
Caption {
    width: parent?.width ?? 0
    leftPadding: 2
    rightPadding: 2
    topPadding: 6
    bottomPadding: 4
    wrapMode: Text.Wrap
}
