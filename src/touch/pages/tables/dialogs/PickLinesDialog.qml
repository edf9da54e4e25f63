pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Which dishes of a table go on a bill of their own or are cancelled, and how many of each.
Sheet {
    id: dialog
    required property PickLinesForm form
    title: form.title
    subtitle: form.message
    confirmLabel: form.confirmLabel
    canConfirm: form.canConfirm
    danger: form.cancels
    onConfirmed: form.confirm()
    Column {
        width: parent.width
        Repeater {
            model: dialog.form.lines
            Item {
                id: row
                required property var modelData
                readonly property var picked: dialog.form.picked[modelData.lineId]
                width: parent?.width ?? 0
                height: Math.max(60, words.height + 16)
                Column {
                    id: words
                    anchors { left: parent.left; right: steps.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
                    Label { width: parent.width; wrapMode: Text.Wrap; text: row.modelData.text; font: Type.strong }
                    Caption { width: parent.width; wrapMode: Text.Wrap; text: row.modelData.detail }
                }
                Stepper {
                    id: steps
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    label: row.modelData.text
                    text: row.picked.text
                    canLess: row.picked.less
                    canMore: row.picked.more
                    less: `Less ${row.modelData.text}`
                    more: `More ${row.modelData.text}`
                    onLessWanted: dialog.form.step(row.modelData.lineId, -1)
                    onMoreWanted: dialog.form.step(row.modelData.lineId, 1)
                }
                Divider { anchors.bottom: parent.bottom }
            }
        }
    }
}
