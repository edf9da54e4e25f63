import QtQuick
import Tillora.Kit
import Tillora.Windows

// A form with its title above and Cancel and Save below, in a side pane or, when `wide`, as a page of its own.
DetailPage {
    id: frame
    required property string title
    property string subtitle
    property string saveLabel: "Save"
    property bool canRemove: false
    property string removeLabel          // of a button in the foot, where a bin in the head says too little
    property bool busy: false
    property bool cards: false           // its sections are FormCards, which need a darker ground
    default property alias sections: body.content
    readonly property int column: Math.min(wide ? 720 : Infinity, width - 2 * margin)      // width of what is typed
    signal save()
    signal remove()
    typed: true
    Rectangle {
        anchors.fill: parent
        visible: frame.cards && !frame.wide
        color: WinPalette.layer
    }

    Item {
        id: head
        x: frame.margin
        width: frame.column + Space.small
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
                wrapMode: Text.Wrap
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
        Button {
            x: frame.margin - leftPadding        // its text stands below the fields
            y: 13
            visible: text !== ""
            enabled: !frame.busy
            quiet: true
            danger: true
            text: frame.removeLabel
            onClicked: frame.remove()
        }
        Row {
            x: frame.margin + frame.column - width
            y: 13
            spacing: Space.small
            Button {
                text: "Cancel"
                onClicked: frame.finished(undefined)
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
