import QtQuick
import Tillora.Kit
import Tillora.Windows

// What guests ordered from their table and nobody has accepted yet.
WinRow {
    id: row
    required property string table
    required property string who
    required property string dishes
    required property string note
    required property string amount
    width: parent?.width ?? 0
    horizontalPadding: Space.small
    verticalPadding: 10
    label: `${table}, ${amount}, ${dishes}`
    Column {
        width: parent.width
        Item {
            width: parent.width
            height: 20
            Label {
                width: amount.x - Space.medium
                text: row.table
                font: Type.strong
                Accessible.ignored: true
            }
            WinAmount {
                id: amount
                anchors.right: parent.right
                text: row.amount
                Accessible.ignored: true
            }
        }
        Caption {
            width: parent.width
            visible: text !== ""
            text: row.who
        }
        Label {
            width: parent.width
            topPadding: Space.tiny
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: row.dishes
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            visible: text !== ""
            topPadding: 2
            wrapMode: Text.Wrap
            maximumLineCount: 3              // all of it stands in the question that a click opens
            text: row.note
            color: WinPalette.accentText     // as in that question
        }
    }
}
