pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The newest bills of the day.
WinSection {
    id: section
    required property DeskBoard board
    signal opened(string billId)
    signal allWanted()
    title: "Recent bills"
    margin: Space.small
    trailing: LinkButton {
        text: "See all bills"
        onClicked: section.allWanted()
    }
    HomeList {
        id: list
        model: section.board.bills
        delegate: HomeEntry {
            required property string rowId
            onClicked: section.opened(rowId)
        }
    }
    WinEmpty {
        width: parent.width
        visible: list.count === 0
        icon: Icons.orders
        title: section.board.fetching ? "Fetching today's bills…" : "No bills yet today"
        message: "Bills saved on any device of this restaurant show up here."
    }
}
