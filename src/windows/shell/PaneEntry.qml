import QtQuick
import Tillora.Kit
import Tillora.Windows

// One line of the navigation pane. When the pane is narrow only its symbol shows, and its label as a tooltip.
WinRow {
    id: entry
    property string placeId                       // that it leads to
    property string hint                          // below the label
    property int hintLines: 1
    property int badge: 0
    required property bool compact
    property Item mark                            // in place of the symbol
    implicitWidth: 48
    implicitHeight: compact || hint === "" ? 40 : words.height + 12
    icon.color: WinPalette.text
    horizontalPadding: 12

    Icon {
        id: symbol
        x: 2
        anchors.verticalCenter: parent.verticalCenter
        visible: !entry.mark
        name: entry.icon.name
        size: 20
        filled: entry.selected
        color: entry.selected ? WinPalette.accentText : entry.icon.color
    }
    Column {
        id: words
        x: entry.mark ? entry.mark.width + 8 : 36
        width: parent.width - x - (badge.visible && !entry.compact ? badge.width + Space.small : 0)
        anchors.verticalCenter: parent.verticalCenter
        visible: !entry.compact
        Label {
            width: parent.width
            text: entry.label
            font: entry.selected || entry.mark ? Type.strong : Type.body
        }
        Label {
            width: parent.width
            visible: text !== ""
            text: entry.hint
            wrapMode: entry.hintLines > 1 ? Text.Wrap : Text.NoWrap
            maximumLineCount: entry.hintLines
            font: Type.caption
            color: WinPalette.textSecondary
        }
    }
    CountBadge {
        id: badge
        count: entry.badge
        size: entry.compact ? 14 : 20
        x: parent.width - width + (entry.compact ? entry.rightPadding : 0)       // in the corner, where the symbol stays free
        y: entry.compact ? 0 : (parent.height - height) / 2
    }
    Tip {
        parent: entry
        beside: true
        wanted: entry.compact && entry.hovered
        text: entry.hint === "" ? entry.label : entry.label + " · " + entry.hint
    }
}
