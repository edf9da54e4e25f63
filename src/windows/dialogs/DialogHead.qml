import QtQuick
import Tillora.Kit
import Tillora.Windows

// The title of a dialog, what stands before it, and what stands at the end of its line.
Item {
    id: head
    required property string title
    property string subtitle
    property alias before: start.data
    default property alias trailing: end.data
    implicitHeight: visible ? Math.max(texts.height, end.childrenRect.height) + Space.page : 0
    visible: title !== ""
    Row {
        id: start
        x: Space.page
        y: Space.page
        height: name.lineHeight          // the first
    }
    Column {
        id: texts
        x: Space.page + (start.width > 0 ? start.width + 10 : 0)
        y: Space.page
        width: end.x - x - Space.medium
        SectionTitle {
            id: name
            width: parent.width
            text: head.title
            wrapMode: Text.Wrap
        }
        Label {
            width: parent.width
            visible: text !== ""
            text: head.subtitle
            color: WinPalette.textSecondary
        }
    }
    Item {
        id: end
        x: parent.width - childrenRect.width - Space.page
        y: Space.page
        width: childrenRect.width
        height: childrenRect.height
    }
}
