import QtQuick
import Tillora.Kit
import Tillora.Windows

// One saved cart: whose it is, what is on it, and for how long it has waited.
WinRow {
    id: row
    required property string cartId
    required property string iconName
    required property string title
    required property string lines
    required property string details
    required property string total
    signal removed()
    label: title
    implicitHeight: 72
    Keys.onDeletePressed: removed()
    WinThumb {
        id: picture
        anchors.verticalCenter: parent.verticalCenter
        size: 36
        icon: row.iconName
    }
    Column {
        anchors { left: picture.right; leftMargin: Space.medium; right: sum.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        Label {
            width: parent.width
            text: row.title
            font: Type.strong
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            elide: Text.ElideMiddle              // how many more there are stands at the end, as does the age
            text: row.lines
            color: WinPalette.text
        }
        Caption {
            width: parent.width
            elide: Text.ElideMiddle
            text: row.details
        }
    }
    WinAmount {
        id: sum
        anchors { right: bin.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        text: row.total
    }
    IconButton {
        id: bin
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        icon.name: Icons.bin
        key: "Del"
        text: "Delete saved cart"
        onClicked: row.removed()
    }
}
