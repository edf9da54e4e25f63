pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Names the columns and decides where they lie. A column has a text and either a width or a share (flex) of what is left;
// numbers stand at the right; one with a key can be sorted by.
Item {
    id: header
    required property var columns        // [{text, width or flex, right, key}]
    property string sortedBy
    property bool descending: false
    signal sorted(string key)
    readonly property var cells: {
        const sum = name => columns.reduce((all, column) => all + (column[name] ?? 0), 0)
        const share = (width - 2 * Space.medium - sum("width")) / Math.max(1, sum("flex"))
        let x = Space.medium
        return columns.map(column => {
            const cell = {x: Math.round(x), width: Math.floor(column.flex ? column.flex * share : column.width) - Space.small, right: column.right ?? false}
            x += cell.width + Space.small
            return cell
        })
    }
    implicitHeight: 33
    Repeater {
        model: header.columns
        PushButton {
            id: name
            required property var modelData
            required property int index
            readonly property var cell: header.cells[index] ?? ({x: 0, width: 0, right: false})      // the columns may just have changed
            readonly property bool chosen: header.sortedBy !== "" && modelData.key === header.sortedBy
            x: cell.right ? cell.x + cell.width - width : cell.x
            width: Math.min(cell.width, Math.ceil(implicitContentWidth))
            height: 32
            enabled: modelData.key !== undefined
            text: modelData.text
            onClicked: header.sorted(modelData.key)
            Accessible.role: Accessible.ColumnHeader
            Accessible.name: !chosen ? text : header.descending ? `${text}, highest first` : `${text}, lowest first`
            contentItem: WinIconLabel {
                partOfControl: true
                layoutDirection: name.cell.right ? Qt.LeftToRight : Qt.RightToLeft
                spacing: Space.tiny
                icon: !name.chosen ? "" : header.descending ? Icons.arrowDown : Icons.arrowUp
                iconSize: 12
                label: name.text
                font: Type.captionStrong
                color: name.chosen || name.hovered ? WinPalette.text : WinPalette.textSecondary
            }
            FocusRing { shown: name.visualFocus; inside: true }
        }
    }
    Divider {
        anchors.bottom: parent.bottom
        width: parent.width
    }
}
