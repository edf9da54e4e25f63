import QtQuick
import Tillora.Windows

// A key, shown where its action is.
Rectangle {
    id: cap
    required property string label
    property bool highlight: false       // on an accent button
    implicitWidth: Math.max(name.implicitWidth + 10, implicitHeight)
    implicitHeight: 18
    radius: 4
    color: "transparent"
    border.color: Qt.alpha(name.color, 0.4)
    Label {
        id: name
        anchors.centerIn: parent
        text: cap.label
        font: Type.key
        color: cap.highlight ? WinPalette.onAccent : WinPalette.textSecondary
    }
}
