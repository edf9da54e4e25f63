import QtQuick
import Tillora.Kit
import Tillora.Windows

// What else can be done than to pick one of the customers below.
WinRow {
    id: row
    property string hint
    property bool accent: false
    Icon {
        id: picture
        x: 6
        anchors.verticalCenter: parent.verticalCenter
        size: 20
        name: row.icon.name
        color: row.accent ? WinPalette.accentText : WinPalette.textSecondary
    }
    Column {
        x: 44
        width: parent.width - x
        anchors.verticalCenter: parent.verticalCenter
        Label {
            width: parent.width
            text: row.label
            font: row.accent ? Type.strong : Type.body
            Accessible.ignored: true
        }
        Caption {
            visible: text !== ""
            text: row.hint
        }
    }
}
