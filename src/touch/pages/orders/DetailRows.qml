pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Names and what they stand for, the sums among them stronger.
Column {
    id: rows
    required property var rows               // {label, value, strong, leads}: to a page of its own
    property bool quiet: false               // figures that only explain others
    signal opened(var row)
    width: parent?.width ?? 0
    Repeater {
        model: rows.rows
        Item {
            id: row
            required property var modelData
            readonly property bool strong: modelData.strong ?? false
            readonly property bool leads: modelData.leads ?? false
            width: rows.width
            height: Math.max(label.height, value.height) + 10
            Label {
                id: label
                y: 5
                width: Math.min(implicitWidth, (parent.width - Space.medium) * (row.strong ? 0.5 : 0.6))
                text: row.modelData.label
                font: row.strong ? Type.section : Type.small
                color: row.strong ? Colors.ink : Colors.muted
            }
            Label {
                id: value
                anchors { left: label.right; leftMargin: Space.medium; right: parent.right }
                y: 5
                horizontalAlignment: Text.AlignRight
                wrapMode: Text.Wrap
                text: row.modelData.value
                font: row.strong ? Type.section : row.leads ? Type.smallStrong : Type.small
                color: row.leads ? Colors.brand : Colors.ink
                Accessible.ignored: row.leads
            }
            Pressable {
                y: (parent.height - height) / 2
                width: parent.width
                height: Size.target
                visible: row.leads
                text: row.modelData.value
                onClicked: rows.opened(row.modelData)
            }
        }
    }
}
