import QtQuick
import Tillora.Kit
import Tillora.Windows

// Fields that belong together, below a line and their title.
Column {
    id: section
    required property string title
    property string subtitle
    property alias trailing: end.data        // at the end of the title's line
    default property alias fields: fields.data
    width: parent?.width ?? 0
    topPadding: 6
    bottomPadding: Space.small
    Divider { width: parent.width }
    Item { width: 1; height: 14 }
    Item {
        width: parent.width
        height: Math.max(name.height, end.height)
        Label {
            id: name
            anchors { left: parent.left; right: end.left; verticalCenter: parent.verticalCenter }
            text: section.title
            font: Type.strong
            Accessible.role: Accessible.Heading
        }
        Row {
            id: end
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        }
    }
    Caption {
        width: parent.width
        topPadding: 2
        visible: text !== ""
        wrapMode: Text.Wrap
        text: section.subtitle
    }
    Column {
        id: fields
        width: parent.width
        topPadding: Space.medium
        spacing: Space.medium
    }
}
