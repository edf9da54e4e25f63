import QtQuick
import Tillora.Kit
import Tillora.Windows

// The form of a record of the menu or stock: sections with a line above them, Cancel and Save at its foot, a bin at its head.
// What it saves and deletes is its `form`.
DetailPage {
    id: frame
    required property string title
    property string subtitle
    property string saveLabel: "Save"
    property string cancelLabel: "Cancel"
    property bool canRemove: false
    property string removeLabel: "Delete"
    property bool busy: form?.saving ?? false
    property bool cards: false           // as CardForm has it
    property alias atFoot: foot.start    // what else can be done, at the left of its buttons
    default property alias sections: body.content
    readonly property int column: Math.min(wide ? 720 : Infinity, width - 2 * margin)      // width of what is typed
    typed: true
    notices: body                        // its buttons stay free
    Rectangle {
        anchors.fill: parent
        visible: frame.cards && !frame.wide
        color: WinPalette.layer
    }

    ScrollPane {
        id: body
        anchors { top: head.bottom; bottom: foot.top; left: parent.left; right: parent.right }
        margin: frame.margin
        below: Space.page
        maximumWidth: frame.wide ? 720 : 0
        spacing: 14
    }
    PageFoot {
        id: foot
        margin: frame.margin
        maximumWidth: frame.column
        start: Button {
            x: -leftPadding              // its text stands below the fields
            visible: frame.canRemove && frame.cards
            enabled: !frame.busy
            quiet: true
            danger: true
            text: frame.removeLabel
            onClicked: frame.form.remove()
        }
        Button {
            text: frame.cancelLabel
            onClicked: frame.finished(undefined)
        }
        Button {
            main: true
            enabled: !frame.busy
            text: frame.saveLabel
            onClicked: frame.form.save()
        }
    }
    Item {
        id: head                         // last: Tab comes to what is typed first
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
            visible: frame.canRemove && !frame.cards
            enabled: !frame.busy
            icon.name: Icons.bin
            color: WinPalette.danger
            text: frame.removeLabel
            onClicked: frame.form.remove()
        }
    }
}
