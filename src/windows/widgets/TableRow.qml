import QtQuick
import Tillora.Windows

// One row of a Table: its children are the cells, in the order of the columns.
WinRow {
    id: row
    readonly property var cells: (ListView.view as EntryList)?.cells ?? []
    horizontalPadding: 0
    Component.onCompleted: {
        for (let i = 0; i < area.children.length; ++i)
            place(area.children[i], i)
    }

    // Text fills its column, so that it can be cut off; anything else keeps its own width.
    function place(item: Item, column: int): void {
        const text = item as Text
        if (text) {
            text.width = Qt.binding(() => cells[column]?.width ?? 0)
            text.horizontalAlignment = Qt.binding(() => cells[column]?.right ? Text.AlignRight : Text.AlignLeft)
        }
        item.x = Qt.binding(() => cells[column]?.right ? cells[column].x + cells[column].width - item.width : cells[column]?.x ?? 0)
        item.anchors.verticalCenter = area.verticalCenter
    }

    Divider {
        parent: row
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        visible: row.y + row.height < (row.ListView.view?.contentHeight ?? 0)      // the last one ends with the card
    }
}
