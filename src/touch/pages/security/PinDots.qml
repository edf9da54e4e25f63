pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// How many digits of a PIN are typed, never which. It shakes when they were wrong.
Item {
    id: dots
    required property int typed
    required property int count
    property bool wrong: false
    implicitWidth: row.width
    implicitHeight: 16
    Accessible.role: Accessible.StaticText
    Accessible.name: typed + " digits typed"
    function shake(): void { if (!Motion.reduced) shaking.restart() }
    Row {
        id: row
        spacing: 16
        Repeater {
            model: dots.count
            Rectangle {
                required property int index
                readonly property bool full: index < dots.typed
                width: 16
                height: 16
                radius: 8
                color: !full ? "transparent" : dots.wrong ? Colors.danger : Colors.focus
                border.width: 2
                border.color: dots.wrong ? Colors.danger : full ? Colors.focus : Theme.dark ? "#3d3d3d" : "#cbd3ce"
                Behavior on color { ColorAnimation { duration: Motion.reduced ? 0 : 120 } }
            }
        }
    }
    SequentialAnimation {
        id: shaking
        loops: 3
        NumberAnimation { target: row; property: "x"; to: -8; duration: 30 }
        NumberAnimation { target: row; property: "x"; to: 8; duration: 60 }
        NumberAnimation { target: row; property: "x"; to: 0; duration: 30 }
    }
}
