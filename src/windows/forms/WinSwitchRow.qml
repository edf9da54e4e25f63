import QtQuick
import Tillora.Kit
import Tillora.Windows

// A setting of the form that is on or off. The page keeps the value.
Item {
    id: row
    required property string title
    property string subtitle
    property bool value: false
    signal changed(bool value)
    width: parent?.width ?? 0
    implicitHeight: texts.height + 2 * Space.tiny
    Column {
        id: texts
        anchors { left: parent.left; right: control.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: row.title
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: row.subtitle
        }
    }
    Switch {
        id: control
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        label: row.title
        value: row.value
        onChanged: value => row.changed(value)
    }
}
