import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// What something is called and how much it is.
RowLayout {
    id: line
    required property string label
    required property string value
    property bool bold: false
    spacing: Space.medium
    Label {
        Layout.fillWidth: true
        Layout.topMargin: 5
        Layout.bottomMargin: 5
        text: line.label
        font: line.bold ? Type.strong : Type.body
        color: line.bold ? WinPalette.text : WinPalette.textSecondary
    }
    Label {
        text: line.value
        font: line.bold ? Type.strong : Type.body
    }
}
