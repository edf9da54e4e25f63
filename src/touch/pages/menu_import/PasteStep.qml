import QtQuick
import Tillora.Kit
import Tillora.Touch

// One of the steps to a table from an AI chat.
Rectangle {
    id: step
    required property int number
    required property string title
    property bool active: false
    default property alias content: column.data
    width: parent?.width ?? 0
    height: column.y + column.height + Space.large
    radius: 8
    color: Colors.raised
    border.width: active ? 1.5 : 1
    border.color: active ? Colors.focus : Colors.line
    Rectangle {
        id: circle
        x: Space.large
        y: 14
        width: 26
        height: 26
        radius: 13
        color: step.active ? Colors.action : Colors.fill
        Label { anchors.centerIn: parent; text: step.number; font: Type.smallStrong; color: step.active ? "white" : Colors.ink }
    }
    Label {
        anchors { left: circle.right; leftMargin: 10; right: parent.right; rightMargin: Space.medium; verticalCenter: circle.verticalCenter }
        text: step.title
        font: Type.strong
        Accessible.role: Accessible.Heading
    }
    Column {
        id: column
        x: Space.large
        y: 52
        width: parent.width - 2 * x
        spacing: Space.medium
    }
}
