import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One fact about a bill: its name, with a detail below it, and what it comes to.
Item {
    id: row
    required property var modelData      // {label, value, detail, strong, tone}
    width: parent?.width ?? 0
    height: Math.max(names.height, value.height) + 10
    Column {
        id: names
        y: 5
        width: (parent.width - Space.medium) * 0.6
        Label { width: parent.width; wrapMode: Text.Wrap; text: row.modelData.label; font: row.modelData.strong ? Type.strong : Type.small; color: row.modelData.strong ? Colors.ink : Colors.muted }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: row.modelData.detail }
    }
    Label {
        id: value
        anchors { left: names.right; leftMargin: Space.medium; right: parent.right }
        y: 5
        horizontalAlignment: Text.AlignRight
        wrapMode: Text.Wrap
        text: row.modelData.value
        font: row.modelData.strong ? Type.strong : Type.small
        color: row.modelData.tone === Tint.Success ? Colors.brandInk : row.modelData.tone === Tint.Danger ? Colors.danger : Colors.ink
    }
}
