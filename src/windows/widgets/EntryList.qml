import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// A list of WinRow: thousands scroll as smoothly as ten, Tab reaches it once, arrow keys go through it. A heading takes the
// name of its `section` from the context: Qt uses headings again, and would leave a required property as it was.
ListView {
    id: list
    property var cells: []               // where the cells of a table's rows lie
    readonly property Timer arrival: Timer {     // once the row knows how the focus came
        interval: 0
        onTriggered: list.arrive()
    }
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    highlightMoveDuration: 0
    reuseItems: true
    keyNavigationEnabled: false
    T.ScrollBar.vertical: ScrollBar {}
    onActiveFocusChanged: if (activeFocus) arrival.start()
    Keys.onUpPressed: event => {
        event.accepted = currentIndex > 0        // above the first one something else may stand
        if (event.accepted)
            go(currentIndex - 1)
    }
    Keys.onDownPressed: go(currentIndex + 1)
    Keys.onPressed: event => {
        const page = Math.max(1, Math.floor(height / (currentItem?.height ?? height)) - 1)
        const target = {[Qt.Key_Home]: 0, [Qt.Key_End]: count - 1, [Qt.Key_PageUp]: currentIndex - page, [Qt.Key_PageDown]: currentIndex + page}[event.key]
        event.accepted = target !== undefined
        if (event.accepted)
            go(target)
    }

    function goToFirst(opens: bool): void {          // from a search above; it opens what is alone there
        go(0)
        if (opens && count === 1)
            (currentItem as WinRow)?.clicked()
    }
    function arrive(): void {            // by Tab: others may have come above the row that was reached last, and it lies far away
        const row = currentItem as WinRow
        if (!row?.visualFocus || (row.y + row.height > contentY && row.y < contentY + height))
            return
        const first = indexAt(0, contentY + row.height - 1)
        go(first < 0 ? indexAt(0, contentY + 2 * row.height - 1) : first)      // below a heading
    }
    function go(index: int): void {
        currentIndex = Math.max(0, Math.min(index, count - 1))
        positionViewAtIndex(currentIndex, ListView.Contain)
        const row = currentItem as WinRow
        row?.forceActiveFocus(Qt.TabFocusReason)
        if (row)
            row.focusReason = Qt.TabFocusReason     // it may have had the focus already, without its ring
    }
}
