import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    ColumnLayout {
        x: Space.page
        y: Space.page
        spacing: Space.medium
        Button { text: "Button" }
        TextField { label: "A field" }
    }
}
