import QtQuick
import Tillora.Kit
import Tillora.Windows

// Rows below their header. The page sorts the model when asked to.
Item {
    id: table
    property alias columns: header.columns
    property alias sortedBy: header.sortedBy
    property alias descending: header.descending
    property alias model: list.model
    property alias delegate: list.delegate          // a TableRow
    property alias currentIndex: list.currentIndex
    property alias section: list.section             // rows with the same `section.property` share a heading
    property var sums: ({})                          // that stand at the end of it, by its name
    property string narrowedBy                       // a search or filter: with another one the rows begin at the top
    readonly property int count: list.count
    signal sorted(string key)
    signal nearEnd()                                 // of the rows: time to fetch more
    implicitHeight: header.height + list.contentHeight
    onNarrowedByChanged: {
        list.currentIndex = 0
        list.positionViewAtBeginning()
    }
    function goToFirst(opens: bool): void { list.goToFirst(opens) }

    WinTableHeader {
        id: header
        width: parent.width
        columns: []
        onSorted: key => table.sorted(key)
    }
    EntryList {
        id: list
        anchors { top: header.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
        cells: header.cells
        section.delegate: WinGroupHeading {
            title: section // qmllint disable unqualified
            trailing: table.sums[section] ?? "" // qmllint disable unqualified
            inset: Space.medium
            sumInset: Space.medium + Space.small     // the last column ends with its gap
        }
        onContentYChanged: if (contentHeight > height && contentHeight - contentY - height < 300) table.nearEnd()
    }
}
