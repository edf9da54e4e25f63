import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Windows

// One table of the floor, in the colours that it has there: those with guests are tinted. A chosen one is filled.
T.AbstractButton {
    id: tile
    required property string name
    required property var table          // {text, look, allowed}
    property bool later: false           // it is for another time: who sits there now doesn't matter
    readonly property string status: table?.text ?? ""
    readonly property bool joined: table?.look === TableForm.Joined
    readonly property bool running: table?.look === TableForm.Running && !later
    readonly property bool chosen: table?.look === TableForm.Chosen
    readonly property color ink: chosen ? WinPalette.onAccent : running ? WinPalette.successInk : WinPalette.text
    enabled: table?.allowed ?? false
    opacity: enabled ? 1 : 0.4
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
        color: tile.chosen ? WinPalette.accent : tile.running ? WinPalette.successFill : tile.joined ? WinPalette.hover : WinPalette.card
        border.width: tile.running || tile.chosen ? 0 : 1
        border.color: tile.joined ? WinPalette.stroke : WinPalette.strokeStrong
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
                color: tile.ink
                Accessible.ignored: true
            }
            Caption {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                text: tile.status
                color: tile.chosen || tile.running ? tile.ink : WinPalette.textSecondary
                Accessible.ignored: true
            }
        }
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
