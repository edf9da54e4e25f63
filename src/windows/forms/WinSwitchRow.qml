import QtQuick
import Tillora.Kit
import Tillora.Windows

// Something of a form that is on or off. The page keeps the value, or just names the `field`.
Item {
    id: row
    required property string title
    property string subtitle
    property string field
    property bool value: at.value ?? false
    readonly property FormField at: FormField { control: row; name: row.field }
    readonly property bool worded: (at.scope as WinFormFrame)?.cards ?? false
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
    WinToggle {
        id: control
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        label: row.title
        textOn: row.worded ? "On" : ""
        textOff: row.worded ? "Off" : ""
        value: row.value
        onChanged: value => {
            row.at.set(value)
            row.changed(value)
        }
    }
}
