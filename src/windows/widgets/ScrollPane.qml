import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A column that scrolls. Whoever goes through it by keyboard always sees the control they are at.
Flickable {
    id: pane
    default property alias content: column.data
    property alias spacing: column.spacing
    property int margin: 0             // at the sides
    property int above: 0
    property int below: 0
    property int maximumWidth: 0       // none
    readonly property Item focused: Window.activeFocusItem
    implicitHeight: contentHeight
    contentWidth: width
    contentHeight: column.height + above + below
    boundsBehavior: Flickable.StopAtBounds
    clip: true
    T.ScrollBar.vertical: ScrollBar {}
    onFocusedChanged: reveal(focused)

    function layOut(): void { column.forceLayout() }         // at once, for whoever has to know how high it is
    function reveal(item: Item): void {
        for (let above = item; above !== pane.contentItem; above = above.parent)
            if (!above)
                return
        const top = item.mapToItem(contentItem, 0, 0).y - Space.page
        const bottom = top + item.height + 2 * Space.page
        contentY = Math.max(0, Math.min(Math.max(contentY, bottom - height), top, contentHeight - height))
    }

    Connections {                          // the wheel may have taken it away before somebody types on
        target: pane.focused as TextInput
        function onTextEdited(): void { pane.reveal(pane.focused) }
    }
    Column {
        id: column
        x: pane.margin
        y: pane.above
        width: pane.maximumWidth > 0 ? Math.min(pane.maximumWidth, pane.width - 2 * pane.margin) : pane.width - 2 * pane.margin
    }
}
