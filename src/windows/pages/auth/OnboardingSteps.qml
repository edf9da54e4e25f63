pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// How far setting up has come.
Item {
    id: pane
    required property var steps          // their names
    required property int position
    implicitWidth: 240
    Column {
        x: 24
        y: 32
        width: parent.width - 48
        Image {
            source: "qrc:/brand/tillora.svg"
            sourceSize { width: 36; height: 36 }
            Accessible.name: "Tillora"
        }
        Item { width: 1; height: 24 }
        Repeater {
            model: pane.steps
            Column {
                id: step
                required property string modelData
                required property int index
                readonly property bool current: index === pane.position
                readonly property bool done: index < pane.position
                width: parent.width
                Rectangle {
                    x: 14
                    width: 1
                    height: 16
                    visible: step.index > 0
                    color: step.index <= pane.position ? WinPalette.accent : WinPalette.strokeStrong
                }
                Item {
                    width: parent.width
                    height: 44
                    Rectangle {
                        id: circle
                        anchors.verticalCenter: parent.verticalCenter
                        width: 28
                        height: 28
                        radius: 14
                        color: step.done ? WinPalette.accent : "transparent"
                        border { width: step.current ? 2 : 1; color: step.index > pane.position ? WinPalette.strokeStrong : WinPalette.accent }
                        Accessible.role: Accessible.StaticText
                        Accessible.name: step.done ? "Done" : step.current ? "Current step" : ""
                        Icon {
                            anchors.centerIn: parent
                            visible: step.done
                            size: 12
                            name: Icons.check
                            color: WinPalette.onAccent
                        }
                        Label {
                            anchors.centerIn: parent
                            visible: !step.done
                            text: step.index + 1
                            font: Type.captionStrong
                            color: step.current ? WinPalette.accentText : WinPalette.textSecondary
                            Accessible.ignored: true
                        }
                    }
                    Label {
                        anchors { left: circle.right; leftMargin: Space.medium; right: parent.right; verticalCenter: parent.verticalCenter }
                        text: step.modelData
                        font: step.current ? Type.strong : Type.body
                        color: step.current ? WinPalette.text : WinPalette.textSecondary
                    }
                }
            }
        }
    }
}
