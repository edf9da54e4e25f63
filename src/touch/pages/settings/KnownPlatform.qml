import QtQuick
import Tillora.Kit
import Tillora.Touch

// A delivery app that we know, to be set up with one tap.
Pressable {
    id: row
    required property var modelData          // name, detail, brand, done
    width: parent?.width ?? 0
    height: Math.max(64, words.height + 24)
    enabled: !modelData.done
    text: modelData.name
    Accessible.description: modelData.detail
    background: Rectangle {
        radius: 8
        color: row.down || row.hovered ? Colors.fill : Colors.raised
        border.color: Colors.line
    }
    PlatformMark {
        id: mark
        x: 14
        anchors.verticalCenter: parent.verticalCenter
        name: row.modelData.name
        brand: row.modelData.brand
        hidden: row.modelData.done
    }
    Column {
        id: words
        anchors { left: mark.right; leftMargin: Space.medium; right: end.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; text: row.text; font: Type.strong; color: row.enabled ? Colors.ink : Colors.muted; Accessible.ignored: true }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: row.modelData.detail; Accessible.ignored: true }
    }
    Icon {
        id: end
        anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
        name: row.modelData.done ? Icons.check : Icons.chevronRight
        size: 18
        color: row.modelData.done ? Colors.brand : Colors.quiet
    }
    FocusRing { shown: row.visualFocus; around: 8 }
}
