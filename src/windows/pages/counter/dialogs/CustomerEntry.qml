import QtQuick
import Tillora.Kit
import Tillora.Windows

// One customer, with what they owe or have paid in advance.
WinRow {
    id: row
    required property string customerId
    required property string name
    required property string initials
    required property string phone
    required property string balance
    required property bool owes
    label: name
    implicitHeight: 52
    WinMonogram {
        id: monogram
        anchors.verticalCenter: parent.verticalCenter
        round: true
        text: row.initials
    }
    Column {
        anchors { left: monogram.right; leftMargin: Space.medium; right: end.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        Label {
            width: parent.width
            text: row.name
            font: row.selected ? Type.strong : Type.body
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            visible: text !== ""
            text: row.phone
        }
    }
    Row {
        id: end
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        Icon {
            visible: row.selected
            name: Icons.check
            color: WinPalette.accentText
        }
        Column {
            visible: !row.selected && row.balance !== ""
            WinAmount {
                anchors.right: parent.right
                text: row.balance
                ink: row.owes ? WinPalette.dangerInk : WinPalette.successInk
            }
            Caption {
                anchors.right: parent.right
                text: row.owes ? "due" : "advance"
            }
        }
    }
}
