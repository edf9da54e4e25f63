pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One table of the floor: what it owes, how far the kitchen is, and who waits for somebody.
T.AbstractButton {
    id: tile
    required property var table              // see TableRow
    readonly property int look: table.look
    readonly property bool compact: width < 96 * Type.scale
    readonly property color ink: look === TablesController.Running ? Colors.brandInk : look === TablesController.Billed ? Colors.warning
                               : look === TablesController.Closed ? Colors.muted : Colors.ink
    readonly property font little: Qt.font({family: Type.family, pixelSize: Math.round((compact ? 11 : 12) * Type.scale), weight: Font.Medium})
    // An amount, and up to four small lines below the name.
    readonly property int least: 14 + Type.lineHeight(Type.strong.pixelSize) + Type.lineHeight(Type.smallStrong.pixelSize)
                                 + 4 * Type.lineHeight(little.pixelSize)
    component TileLine: Label {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        maximumLineCount: 2
        font: tile.little
        color: tile.ink
        Accessible.ignored: true
    }
    text: `Table ${table.name}${look === TablesController.Closed ? ", out of service" : ""}`
    scale: down ? 0.96 : 1
    Behavior on scale { PressMotion { down: tile.down } }
    background: Rectangle {
        radius: 8
        color: tile.look === TablesController.Running ? Colors.brandSoft : tile.look === TablesController.Billed ? Colors.warningSoft
             : tile.look === TablesController.Closed ? Colors.fill : Colors.raised
        border.color: tile.look === TablesController.Running ? Qt.alpha(Colors.focus, 0.5)
                    : tile.look === TablesController.Billed ? Qt.alpha(Colors.warning, 0.4) : Colors.line
    }
    Item {
        anchors { fill: parent; margins: tile.compact ? 8 : 10; topMargin: 7; bottomMargin: 7 }
        Label {
            id: name
            width: parent.width - marks.width - (marks.width > 0 ? 4 : 0)
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            text: tile.table.name
            font: Type.strong
            color: tile.ink
            Accessible.ignored: true
        }
        TableMarks {
            id: marks
            anchors.right: parent.right
            table: tile.table
            ink: tile.ink
        }
        Column {
            y: name.height
            width: parent.width
            Label {
                width: parent.width
                visible: text !== ""
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 11
                text: tile.table.amount ?? ""
                font: tile.compact ? Type.smallStrong : Type.strong
                color: tile.ink
                Accessible.ignored: true
            }
            TileLine { visible: text !== "" && tile.look !== TablesController.Free; text: Fit.parts(tile.table.status ?? "") }
            TileLine { text: tile.table.short ?? "" }
        }
        Column {                             // the time is where the eye finds it on every tile
            anchors.bottom: parent.bottom
            width: parent.width
            Item {
                width: parent.width
                height: joined.height
                visible: tile.look !== TablesController.Free || joined.text !== ""
                TileLine {
                    id: time
                    width: implicitWidth
                    visible: true
                    text: (tile.compact ? tile.table.since : tile.table.elapsed) ?? ""
                }
                TileLine {
                    id: joined
                    anchors.right: parent.right
                    visible: true
                    width: parent.width - (time.text === "" ? 0 : time.width + 4)
                    horizontalAlignment: time.text === "" ? Text.AlignLeft : Text.AlignRight
                    maximumLineCount: 1
                    text: tile.table.joined ?? ""
                }
            }
            TileLine {
                visible: tile.look === TablesController.Free && !tile.table.joined
                text: "Free"
                color: Colors.muted
                Label {
                    id: seats
                    anchors.right: parent.right
                    text: tile.table.seats || ""
                    font: parent.font
                    color: Colors.muted
                    Accessible.ignored: true
                }
                Icon {
                    anchors { right: seats.left; rightMargin: 3; verticalCenter: parent.verticalCenter }
                    visible: seats.text !== ""
                    name: Icons.customer
                    size: 12
                    color: Colors.muted
                }
            }
        }
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
