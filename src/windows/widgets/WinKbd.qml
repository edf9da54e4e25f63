import QtQuick
import Tillora.Windows

// A key, shown where its action is. Made only where there is one: most buttons have none.
Loader {
    required property string label
    property bool highlight: false       // on an accent button
    active: label !== ""
    sourceComponent: Rectangle {
        id: cap
        readonly property WinKbd key: parent as WinKbd
        implicitWidth: Math.max(name.implicitWidth + 10, implicitHeight)
        implicitHeight: 18
        radius: 4
        color: "transparent"
        border.color: Qt.alpha(name.color, 0.4)
        Label {
            id: name
            anchors.centerIn: parent
            text: cap.key?.label ?? ""
            font: Type.key
            color: cap.key?.highlight ? WinPalette.onAccent : WinPalette.textSecondary
        }
    }
}
