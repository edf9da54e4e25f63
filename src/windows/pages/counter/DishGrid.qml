pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The dishes as tiles, in one of three looks. Tab reaches them once, arrow keys go through them, Space or Enter adds the one reached.
GridView {
    id: grid
    required property int look
    required property bool enterAdds     // the first dish
    signal added(int row)
    signal entered(int row)              // added with Enter, which saves the bill anywhere else
    signal removed(int row)
    readonly property int gap: look === DishGrid.Lines ? 4 : 10
    readonly property int columns: look === DishGrid.Lines ? 1 : Math.ceil(width / ((look === DishGrid.Photos ? 200 : 180) + gap))
    enum Look { Small, Lines, Photos }

    topMargin: Space.small               // for the counts over the tiles' corners
    cellWidth: Math.floor(width / columns)       // the gap after the last tile lies outside the page's column
    cellHeight: [104, 40, 210][look] + gap
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    cacheBuffer: 0                       // tiles out of sight would slow down each letter of a search
    reuseItems: true
    keyNavigationEnabled: false
    activeFocusOnTab: false
    T.ScrollBar.vertical: ScrollBar {}
    Keys.onLeftPressed: reach(currentIndex - 1)
    Keys.onRightPressed: reach(currentIndex + 1)
    Keys.onUpPressed: reach(currentIndex - columns)
    Keys.onDownPressed: reach(currentIndex + columns)
    Keys.onReturnPressed: event => enter(event)
    Keys.onEnterPressed: event => enter(event)

    function toTop(): void { contentY = originY - topMargin }    // positionViewAtBeginning() leaves out the margin
    function reach(row: int): void {
        if (row < 0 || row >= count)
            return
        currentIndex = row
        const tile = currentItem as T.Control
        tile.forceActiveFocus(Qt.TabFocusReason)
        tile.focusReason = Qt.TabFocusReason     // the view has given it the focus already, for no reason
    }

    function enter(event: KeyEvent): void {
        event.accepted = (currentItem as T.Control)?.visualFocus ?? false
        if (event.accepted && !event.isAutoRepeat)
            entered(currentIndex)
    }

    // For all tiles together: they are made faster without handlers of their own.
    TapHandler {
        acceptedButtons: Qt.RightButton
        onTapped: event => (grid.itemAt(event.position.x, event.position.y) as DishTile)?.removed()
    }
    HoverHandler {
        readonly property DishTile tile: grid.itemAt(point.position.x, point.position.y) as DishTile
        cursorShape: tile?.active === false ? Qt.ForbiddenCursor : Qt.ArrowCursor
    }

    Rectangle {                          // over the edge of the first tile: nothing on it makes room
        parent: grid.contentItem
        x: grid.cellWidth - 10 - Space.medium - width
        y: grid.cellHeight - grid.gap - height / 2
        z: 2
        width: enterKey.width
        height: enterKey.height
        visible: grid.enterAdds && grid.count > 0
        radius: 4
        color: WinPalette.accent
        WinKbd { id: enterKey; label: "Enter"; highlight: true }
    }

    delegate: [small, line, photo][look]
    Component {
        id: small
        SmallDishTile { onClicked: grid.added(index); onRemoved: grid.removed(index) }
    }
    Component {
        id: line
        DishLine { onClicked: grid.added(index); onRemoved: grid.removed(index) }
    }
    Component {
        id: photo
        PhotoDishTile { onClicked: grid.added(index); onRemoved: grid.removed(index) }
    }
}
