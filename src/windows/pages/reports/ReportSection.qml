pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// One way to cut the sales: a row for each part.
WinSection {
    id: section
    required property var rows           // {label, value, caption, icon, share}
    property string intro
    property var sum                     // the same, below a line
    property string note
    WinNote {
        visible: text !== ""
        leftPadding: 0
        topPadding: 0
        text: section.intro
    }
    Repeater {
        model: section.rows.length
        WinFigureRow {
            required property int index
            readonly property var row: section.rows[index] ?? {label: "", value: ""}
            label: row.label
            value: row.value
            caption: row.caption ?? ""
            icon: row.icon ?? ""
            share: row.share ?? -1
        }
    }
    Item {
        width: parent.width
        height: 9
        visible: section.sum !== undefined
        Divider { y: 4; width: parent.width }
    }
    WinFigureRow {
        visible: section.sum !== undefined
        bold: true
        label: section.sum?.label ?? ""
        value: section.sum?.value ?? ""
        caption: section.sum?.caption ?? ""
    }
    WinNote {
        visible: text !== ""
        leftPadding: 0
        text: section.note
    }
}
