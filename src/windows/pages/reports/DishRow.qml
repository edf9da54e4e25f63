import QtQuick
import Tillora.Kit
import Tillora.Windows

// A dish among those that sold best: its place, how many, its name and what it brought, each in a column of its own.
Item {
    id: row
    required property int place
    required property string count       // "49 ×"
    required property string name
    required property string value
    property real countWidth: 40         // of the longest one
    width: parent?.width ?? 0
    implicitHeight: 30
    Accessible.role: Accessible.StaticText
    Accessible.name: `${place}. ${count} ${name}, ${value}`
    Label { id: rank; y: 5; width: 20; horizontalAlignment: Text.AlignRight; text: row.place; color: WinPalette.textTertiary; Accessible.ignored: true }
    Label { id: times; x: rank.width + Space.small; y: 5; width: row.countWidth; horizontalAlignment: Text.AlignRight; text: row.count; color: WinPalette.textSecondary; Accessible.ignored: true }
    Label { anchors { left: times.right; leftMargin: Space.small; right: figure.left; rightMargin: Space.medium } y: 5; text: row.name; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 12; Accessible.ignored: true }
    Label { id: figure; anchors.right: parent.right; y: 5; text: row.value; font: Type.strong; Accessible.ignored: true }
}
