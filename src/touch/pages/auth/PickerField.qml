import QtQuick
import Tillora.Kit
import Tillora.Touch

// A field whose value is chosen from a list: its name, the value, and what is wrong with it.
FormField {
    id: around
    property string mark                     // before the value, such as a flag
    required property string value
    required property string placeholderText
    signal clicked()
    Pressable {
        id: field
        width: parent.width
        height: Math.max(56, Type.lineHeight(Type.strong.pixelSize) + 32)
        text: around.label
        Accessible.description: around.value
        onClicked: around.clicked()
        background: Rectangle {
            radius: Size.radius
            color: field.down ? Colors.fill : Colors.raised
            border.width: 1.5
            border.color: around.error !== "" ? Colors.alarm : Colors.edge
        }
        Label {
            id: flag
            x: 16
            height: parent.height
            text: around.mark
            font: Type.title
            Accessible.ignored: true
        }
        Label {
            anchors { left: flag.right; leftMargin: flag.text === "" ? 0 : Space.medium; right: arrow.left; rightMargin: Space.small }
            height: parent.height
            text: around.value || around.placeholderText
            font: Type.make(16, Font.Medium)
            color: around.value === "" ? Colors.muted : Colors.ink
            Accessible.ignored: true
        }
        Icon {
            id: arrow
            anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
            name: Icons.chevronRight
            size: 18
            color: Colors.quiet
        }
        FocusRing { shown: field.visualFocus }
    }
}
