import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    PromptDialog {
        visible: true
        title: "New category"
        label: "Name"
        placeholderText: "e.g. Starters"
        error: "Enter a name"
    }
}
