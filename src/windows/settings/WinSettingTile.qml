import QtQuick
import Tillora.Kit
import Tillora.Windows

// One setting of a group: what it is at the left, its control at the right or, in a narrow pane, below.
PushButton {
    id: tile
    required property string title
    property string subtitle
    property bool compact: false
    property bool nested: false
    property bool clickable: false       // as a whole
    property bool labels: false          // its control, which has the same name for screen readers
    property bool first: y <= 1          // of its group: no line above
    property alias trailing: control.data
    property alias below: below.data     // under the row, as wide as the texts
    readonly property int indent: icon.name === "" ? 0 : 36
    readonly property bool stacked: control.width > 0 && availableWidth < 520
    readonly property int tallest: stacked ? texts.height + Space.small + control.height : Math.max(texts.height, control.height)
    readonly property int row: Math.max(compact ? 52 : 68, tallest + 2 * verticalPadding)
    width: parent?.width ?? 0
    implicitHeight: row + (below.height > 0 ? below.height + 10 : 0)
    leftPadding: nested ? 58 : 18
    rightPadding: 18
    verticalPadding: compact ? 10 : 12
    focusPolicy: clickable ? Qt.StrongFocus : Qt.NoFocus
    Accessible.name: title
    Accessible.ignored: !clickable
    background: Rectangle {
        color: tile.nested ? WinPalette.subtle : "transparent"
        HoverFill {
            anchors.fill: parent
            hovered: tile.clickable && tile.hovered
            selected: tile.clickable && tile.down
        }
    }
    Divider {
        width: parent.width
        visible: !tile.first
    }
    Icon {
        x: tile.leftPadding
        anchors.verticalCenter: texts.verticalCenter
        size: 20
        name: tile.icon.name
        color: WinPalette.text
    }
    Column {
        id: texts
        x: tile.leftPadding + tile.indent
        y: Math.round((tile.row - height - (tile.stacked ? control.height + Space.small : 0)) / 2)
        width: tile.availableWidth - tile.indent - (tile.stacked || control.width === 0 ? 0 : control.width + Space.medium)
        Label {
            id: name
            width: parent.width
            wrapMode: Text.Wrap
            text: tile.title
            Accessible.ignored: tile.clickable || tile.labels
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: tile.subtitle
        }
    }
    Row {
        id: control
        x: tile.stacked ? texts.x : tile.leftPadding + tile.availableWidth - width
        y: tile.stacked ? texts.y + texts.height + Space.small : Math.round((tile.row - height) / 2)
        spacing: Space.medium
    }
    Column {
        id: below
        x: texts.x
        y: tile.row - tile.verticalPadding + 10
        width: tile.availableWidth - tile.indent
    }
    FocusRing { shown: tile.visualFocus; inside: true }
}
