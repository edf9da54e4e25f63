pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What is to be seen to at a table, at the corner of its tile. What is urgent breathes.
Row {
    id: all
    required property var table              // see TableRow
    readonly property var marks: [
        {there: table.ready, icon: Icons.ready, urgent: true},
        {there: table.merged, icon: Icons.merged},
        {there: table.called, icon: Icons.notifications, warns: true},
        {there: table.qr, icon: Icons.qr, warns: true, urgent: true},
        {there: table.saved, icon: Icons.saved}
    ].filter(mark => mark.there)
    required property color ink
    height: 20
    spacing: 3
    Repeater {
        model: all.marks
        Icon {
            id: mark
            required property var modelData
            y: (all.height - height) / 2
            name: modelData.icon
            size: 15
            color: modelData.warns ? Colors.warning : all.ink
            SequentialAnimation on opacity {
                running: (mark.modelData.urgent ?? false) && mark.visible && !Motion.reduced
                loops: Animation.Infinite
                NumberAnimation { to: 0.3; duration: 700 }
                NumberAnimation { to: 1; duration: 700 }
            }
        }
    }
}
