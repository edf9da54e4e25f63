import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// A list of WinRow: thousands scroll as smoothly as ten, Tab reaches it once, arrow keys go through it. A heading takes the
// name of its `section` from the context: Qt uses headings again, and would leave a required property as it was.
ListView {
    id: list
    property var cells: []               // where the cells of a table's rows lie
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    highlightMoveDuration: 0
    reuseItems: true
    keyNavigationEnabled: false
    T.ScrollBar.vertical: ScrollBar {}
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
    function go(index: int): void {
        currentIndex = Math.max(0, Math.min(index, count - 1))
        const row = currentItem as WinRow
        row?.forceActiveFocus(Qt.TabFocusReason)
        if (row)
            row.focusReason = Qt.TabFocusReason     // it may have had the focus already, without its ring
    }
}
