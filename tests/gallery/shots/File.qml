import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    FileDialog {
        visible: true
        title: "Choose a photo"
        folder: Folder { path: ":/"; patterns: ["*"] }
    }
}
