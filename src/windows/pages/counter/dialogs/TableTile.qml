import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// One table of the floor: those with guests stand out.
T.AbstractButton {
    id: tile
    required property string name
    required property string free        // what it says without guests
    required property var busy           // {text, joined}, if it has some
    readonly property string status: busy?.text ?? free
    readonly property bool joined: busy?.joined ?? false
    readonly property bool running: busy !== undefined && !joined
    implicitWidth: 96
    implicitHeight: 72
    padding: 6
    text: `${name}, ${status}`
    Keys.onReturnPressed: event => press(event)
    Keys.onEnterPressed: event => press(event)
    Keys.onLeftPressed: next(false)?.forceActiveFocus(Qt.BacktabFocusReason)
    Keys.onRightPressed: next(true)?.forceActiveFocus(Qt.TabFocusReason)
    Keys.onUpPressed: goToRow(false)
    Keys.onDownPressed: goToRow(true)

    function next(forward: bool): TableTile {            // nothing after the last one
        return nextItemInFocusChain(forward) as TableTile
    }
    function goToRow(below: bool): void {                // to its nearest table
        const place = mapToItem(null, 0, 0)
        let nearest = null
        let row = place.y
        let distance = Infinity
        for (let other = next(below); other && other !== tile; other = other.next(below)) {
            const at = other.mapToItem(null, 0, 0)
            if (row === place.y)
                row = at.y
            if (at.y === row && row !== place.y && Math.abs(at.x - place.x) < distance) {
                distance = Math.abs(at.x - place.x)
                nearest = other
            }
        }
        nearest?.forceActiveFocus(Qt.TabFocusReason)
    }
    function press(event: KeyEvent): void {
        if (!event.isAutoRepeat)
            clicked()
    }

    background: Rectangle {
        radius: 8
        color: tile.running ? WinPalette.dangerFill : tile.joined ? WinPalette.hover : WinPalette.card
        border.width: tile.running ? 2 : 1
        border.color: tile.running ? WinPalette.danger : tile.joined ? WinPalette.stroke : WinPalette.strokeStrong
        HoverFill {
            anchors.fill: parent
            radius: 8
            hovered: tile.hovered
            selected: tile.down
        }
    }
    contentItem: Item {
        Column {
            anchors.verticalCenter: parent.verticalCenter
            width: parent.width
            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                text: tile.name
                font: Type.strong
                Accessible.ignored: true
            }
            Caption {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                text: tile.status
                color: tile.running ? WinPalette.danger : tile.joined ? WinPalette.textTertiary : WinPalette.successInk
                Accessible.ignored: true
            }
        }
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
