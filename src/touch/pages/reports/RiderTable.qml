pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Touch

// What each rider brought, in columns; the sum comes last.
Column {
    id: table
    required property var columns
    required property var rows               // {cells, short}
    readonly property real part: width / (columns.length + 0.4)     // the names have more room
    width: parent?.width ?? 0

    component Line: Item {
        id: line
        required property var cells
        property bool strong: false
        property bool isShort: false
        property bool heads: false
        width: table.width
        height: texts.height + 16
        Accessible.role: Accessible.StaticText
        Accessible.name: cells.join(", ")
        Row {
            id: texts
            y: 8
            Repeater {
                model: line.cells
                Label {
                    required property string modelData
                    required property int index
                    width: index === 0 ? 1.4 * table.part : table.part
                    leftPadding: index === 0 ? 0 : 4
                    rightPadding: 0
                    horizontalAlignment: index === 0 ? Text.AlignLeft : Text.AlignRight
                    wrapMode: Text.Wrap
                    text: modelData
                    font: line.heads || line.strong || index === 0 ? Type.smallStrong : Type.smallText
                    color: line.isShort && index === 7 ? Colors.danger : line.heads ? Colors.inkSoft : Colors.ink
                    Accessible.ignored: true
                }
            }
        }
    }
    Line { cells: table.columns; heads: true }
    Repeater {
        model: table.rows
        Column {
            id: entry
            required property var modelData
            required property int index
            Divider { width: table.width; color: Colors.line }
            Line { cells: entry.modelData.cells; isShort: entry.modelData.short; strong: entry.index === table.rows.length - 1 }
        }
    }
}
