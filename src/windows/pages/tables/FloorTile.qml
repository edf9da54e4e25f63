pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A table of the floor: free ones lie still, those with guests are tinted by how far they are. A printed bill has a band at the side,
// too, for whoever doesn't tell the colours apart.
T.AbstractButton {
    id: tile
    required property var table          // see TableRow
    property bool chosen: false
    readonly property bool free: table.tone === Tint.Neutral
    readonly property bool billed: table.look === TablesController.Billed
    readonly property color ink: free ? WinPalette.text : Qt.tint(WinPalette.toneInk[table.tone], Theme.dark ? "#66ffffff" : "transparent")     // bright type glares at this size
    readonly property color quiet: free ? WinPalette.textSecondary : ink
    readonly property WinTileGrid grid: parent as WinTileGrid
    readonly property bool parted: whole.advanceWidth > width - 24 && (table.short ?? "") !== "" && table.joined === ""     // the time has a line of its own
    readonly property var lines: [table.status, ...(parted ? [table.short, table.elapsed] : [table.detail]), table.joined].filter(line => line !== undefined && line !== "")
    implicitWidth: grid?.share ?? 132
    implicitHeight: grid?.tileHeight ?? 124
    text: `Table ${table.name}`
    Keys.onReturnPressed: event => grid.press(tile, event)
    Keys.onEnterPressed: event => grid.press(tile, event)
    Accessible.description: [table.amount ?? "", ...lines].join(" · ").trim()
    background: Rectangle {
        radius: 8
        color: tile.free ? WinPalette.card : WinPalette.toneFill[tile.table.tone]
        border.width: tile.chosen ? 2 : tile.free ? 1 : 0
        border.color: tile.chosen ? WinPalette.accent : tile.hovered ? WinPalette.strokeStrong : WinPalette.stroke
        Rectangle {
            anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: 8; leftMargin: 4 }
            width: 3
            radius: 1.5
            visible: tile.billed
            color: WinPalette.warningInk
        }
        HoverFill {
            anchors.fill: parent
            radius: 8
            hovered: tile.hovered
            selected: tile.down
        }
    }
    Item {
        anchors { fill: parent; margins: 12 }
        Label {
            width: parent.width - marks.width - (marks.width > 0 ? Space.tiny : 0)
            text: tile.table.name
            font: Type.title
            fontSizeMode: Text.HorizontalFit         // "Rooftop 2" and "Rooftop 6" differ at their end
            minimumPixelSize: 14
            elide: Text.ElideMiddle
            color: tile.ink
            Accessible.ignored: true
        }
        Row {
            id: marks
            anchors.right: parent.right
            y: 5
            spacing: Space.tiny
            TileMark { visible: tile.table.ready ?? false; icon: Icons.foodReady; hint: "Food ready to serve"; ink: WinPalette.onAccent; filled: true }
            TileMark { visible: tile.table.merged; icon: Icons.merge; hint: "Merged"; ink: tile.ink }
            TileMark { visible: tile.table.called; icon: Icons.call; hint: "Waiter called"; ink: tile.ink; urgent: true }
            TileMark { visible: tile.table.qr; text: "QR"; hint: "QR order waiting"; ink: tile.ink }
            TileMark { visible: tile.table.saved ?? false; icon: Icons.saved; hint: "Saved for later"; ink: tile.ink }
        }
        Column {
            anchors.bottom: parent.bottom
            width: parent.width
            Label {
                width: parent.width
                visible: text !== ""
                text: tile.table.amount ?? ""
                font: Type.strong
                color: tile.ink
                Accessible.ignored: true
            }
            Repeater {
                model: tile.lines.length
                Caption {
                    required property int index
                    width: parent?.width ?? 0
                    text: tile.lines[index] ?? ""
                    fontSizeMode: Text.HorizontalFit         // the time stands at the end
                    minimumPixelSize: 11
                    elide: Text.ElideLeft
                    color: index > 0 ? tile.quiet : tile.ink
                    Accessible.ignored: true
                }
            }
        }
    }
    TextMetrics {
        id: whole
        text: tile.table.detail ?? ""
        font: Type.caption
    }
    FocusRing { shown: tile.visualFocus; around: 8 }
}
