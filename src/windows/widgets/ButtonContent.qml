import QtQuick
import Tillora.Windows

// Icon, label and key of a button, centred and never wider than it.
Item {
    id: content
    property alias icon: row.icon
    property alias label: row.label
    property alias font: row.font
    property alias color: row.color
    property alias iconColor: row.iconColor
    property string key
    property bool overAccent: false
    default property alias trailing: row.data        // behind the label
    implicitWidth: row.implicitWidth
    implicitHeight: row.implicitHeight
    WinIconLabel {
        id: row
        partOfControl: true
        anchors.centerIn: parent
        width: Math.min(implicitWidth, content.width)
        WinKbd {
            visible: content.key !== ""
            label: content.key
            highlight: content.overAccent
        }
    }
}
