import QtQuick
import QtQuick.Layouts
import Tillora.Windows

// A hairline between groups.
Rectangle {
    property bool vertical: false
    implicitWidth: 1
    implicitHeight: 1
    Layout.fillWidth: !vertical
    Layout.fillHeight: vertical
    color: WinPalette.stroke
}
