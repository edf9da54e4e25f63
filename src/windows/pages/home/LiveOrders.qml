pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The tables that have something open, the longest first.
WinSection {
    id: section
    required property DeskBoard board
    signal opened(string tableId)
    title: "Live orders"
    subtitle: board.fetching ? "" : `${board.open} open`
    margin: Space.small
    trailing: WinSegmented {
        compact: true
        Accessible.name: "Kind of order"
        segments: section.board.filters
        selected: section.board.filter
        onChanged: value => section.board.filter = value
    }
    HomeList {
        id: list
        model: section.board.tables
        delegate: HomeEntry {
            required property string rowId
            onClicked: section.opened(rowId)
        }
    }
    WinEmpty {
        width: parent.width
        visible: list.count === 0
        icon: Icons.tables
        title: section.board.fetching ? "Fetching open orders…" : section.board.nothingOpen
        message: "Tables with open KOTs show up here until they are billed."
    }
}
