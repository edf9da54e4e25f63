import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// An icon, a label on one line, and what stands behind it, such as a key.
RowLayout {
    id: row
    property string icon
    property int iconSize: 16
    property bool filled: false
    property alias label: name.text
    property alias font: name.font
    property alias color: name.color
    property color iconColor: color
    property bool partOfControl: false        // which has this name itself
    spacing: Space.small

    Icon {
        visible: row.icon !== ""
        name: row.icon
        size: row.iconSize
        filled: row.filled
        color: row.iconColor
    }
    Label {
        id: name
        visible: text !== ""
        Layout.fillWidth: true
        Layout.maximumWidth: Math.ceil(implicitWidth)
        Accessible.ignored: row.partOfControl
    }
}
