import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// One table as a page of its own.
FocusScope {
    id: page
    required property string restaurantId
    required property string tableId
    readonly property PageStack stack: T.StackView.view as PageStack
    readonly property Item notices: table.body       // the buttons stay free
    TableView {
        id: table
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(960, parent.width)
        height: parent.height
        focus: true
        restaurantId: page.restaurantId
        tableId: page.tableId
        onMoved: tableId => page.tableId = tableId
        onClosed: page.stack.leave()
        onOrdering: start => page.stack.open("WinCounterPage", {start})
    }
}
