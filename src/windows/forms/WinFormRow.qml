import QtQuick
import Tillora.Kit
import Tillora.Windows

// A label with a small control at the end of its line.
Item {
    id: row
    required property string label
    default property alias control: end.data
    width: parent?.width ?? 0
    implicitHeight: Math.max(Space.control, end.height)
    Label {
        anchors { left: parent.left; right: end.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        text: row.label
        Accessible.ignored: true         // the control has this name
    }
    Row {
        id: end
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
    }
}
