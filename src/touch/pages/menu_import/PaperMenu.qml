pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Touch

// A printed menu, small: its head, two sections, and dishes with their prices. Only to be looked at.
Rectangle {
    id: paper
    readonly property color line: Qt.alpha("black", 0.2)
    implicitWidth: 120
    implicitHeight: 156
    radius: 4
    color: "white"
    Accessible.ignored: true
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 0.09 * paper.height
        width: 0.5 * paper.width
        height: 0.05 * paper.height
        radius: height / 2
        color: Qt.alpha("black", 0.75)
    }
    Repeater {
        model: [[0.23, 0], [0.32, 0.46], [0.40, 0.36], [0.48, 0.52], [0.61, 0], [0.70, 0.40], [0.78, 0.50], [0.86, 0.34]]
        Item {
            id: row
            required property var modelData
            readonly property bool section: modelData[1] === 0
            x: 0.12 * paper.width
            y: modelData[0] * paper.height
            width: 0.76 * paper.width
            height: 0.03 * paper.height
            Rectangle {
                width: (row.section ? 0.36 : row.modelData[1]) * paper.width
                height: row.section ? 0.035 * paper.height : parent.height
                radius: height / 2
                color: row.section ? Colors.focus : paper.line
            }
            Rectangle {
                anchors.right: parent.right
                width: 0.12 * paper.width
                height: parent.height
                visible: !row.section
                radius: height / 2
                color: Qt.alpha("black", 0.45)
            }
        }
    }
}
