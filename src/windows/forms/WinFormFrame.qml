import QtQuick
import Tillora.Kit
import Tillora.Windows

// A form with its title above and Cancel and Save below, in a side pane or, when `wide`, as a page of its own.
Item {
    id: frame
    required property string title
    property string subtitle
    property string saveLabel: "Save"
    property bool canRemove: false
    property bool busy: false
    property bool wide: false
    default property alias sections: body.content
    readonly property int margin: wide ? 36 : Space.page
    signal save()
    signal cancel()
    signal remove()
    Keys.onEscapePressed: cancel()

    Item {
        id: head
        x: frame.margin
        width: parent.width - 2 * frame.margin + Space.small
        height: titles.height + (frame.wide ? 28 : Space.page) + 14
        Column {
            id: titles
            y: frame.wide ? 28 : Space.page
            width: parent.width - (bin.visible ? bin.width : 0)
            Label {
                width: parent.width
                text: frame.title
                font: frame.wide ? Type.figure : Type.title
                Accessible.role: Accessible.Heading
            }
            Caption {
                width: parent.width
                visible: text !== ""
                text: frame.subtitle
            }
        }
        IconButton {
            id: bin
            anchors { right: parent.right; top: titles.top }
            visible: frame.canRemove
            enabled: !frame.busy
            icon.name: Icons.bin
            color: WinPalette.danger
            text: "Delete"
            onClicked: frame.remove()
        }
    }
    ScrollPane {
        id: body
        anchors { top: head.bottom; bottom: foot.top; left: parent.left; right: parent.right }
        margin: frame.margin
        below: Space.page
        maximumWidth: frame.wide ? 720 : 0
        spacing: 14
    }
    Item {
        id: foot
        anchors { bottom: parent.bottom; left: parent.left; right: parent.right }
        height: 59
        Divider { width: parent.width }
        Row {
            anchors { right: parent.right; rightMargin: frame.margin }
            y: 13
            spacing: Space.small
            Button {
                text: "Cancel"
                onClicked: frame.cancel()
            }
            Button {
                main: true
                enabled: !frame.busy
                text: frame.saveLabel
                onClicked: frame.save()
            }
        }
    }
}
