import QtQuick
import Tillora.Kit
import Tillora.Touch

// The main areas: the first is the largest, two stand beside it, the fourth is as wide as the page, the rest follow in rows.
Column {
    id: board
    required property var rows               // {text, detail, icon, page}
    required property int columns
    signal opened(string page)
    width: parent?.width ?? 0
    spacing: Space.small
    Row {
        id: top
        readonly property bool alone: board.rows.length < 2
        readonly property real half: (width - Space.small) / 2
        width: parent.width
        spacing: Space.small
        MoreTile {
            width: top.alone ? top.width : top.half
            height: top.alone ? Math.max(108, implicitHeight) : beside.height
            leads: true
            row: board.rows[0] ?? {text: "", detail: "", icon: "", page: ""}
            onClicked: board.opened(row.page)
        }
        TileRows {
            id: beside
            width: top.half
            visible: !top.alone
            columns: 1
            rows: board.rows.slice(1, 3)
            onOpened: page => board.opened(page)
        }
    }
    Box {
        id: bar
        readonly property var row: board.rows[3]
        visible: row !== undefined
        radius: 8
        Entry {
            iconName: bar.row?.icon ?? ""
            text: bar.row?.text ?? ""
            ruled: false
            onClicked: board.opened(bar.row.page)
        }
    }
    TileRows {
        columns: board.columns
        rows: board.rows.slice(4)
        onOpened: page => board.opened(page)
    }
}
