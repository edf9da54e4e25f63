pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Which dishes of a table go on a bill of their own, and how many of each.
Dialog {
    id: dialog
    required property PickLinesForm form
    title: form.title
    maximumWidth: 560
    maximumHeight: 720
    confirmLabel: form.confirmLabel
    canConfirm: form.canConfirm
    danger: form.cancels
    closePolicy: Dialog.CloseOnEscape | Dialog.CloseOnPressOutside
    onConfirmed: form.confirm()
    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.medium
        Label {
            width: parent.width
            bottomPadding: Space.small
            wrapMode: Text.Wrap
            text: dialog.form.message
            color: WinPalette.textSecondary
        }
        Repeater {
            model: dialog.form.lines
            Item {
                id: row
                required property var modelData
                readonly property var picked: dialog.form.picked[modelData.lineId]
                width: parent?.width ?? 0
                height: Math.max(44, words.height + 12)
                Column {
                    id: words
                    anchors { left: parent.left; right: steps.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
                    Label { width: parent.width; wrapMode: Text.Wrap; text: row.modelData.text }
                    Caption { width: parent.width; text: row.modelData.detail }
                }
                Row {
                    id: steps
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    IconButton { enabled: row.picked.less; icon.name: Icons.minus; text: `Less ${row.modelData.text}`; onClicked: dialog.form.step(row.modelData.lineId, -1) }
                    Label { width: 40; height: parent.height; horizontalAlignment: Text.AlignHCenter; verticalAlignment: Text.AlignVCenter; text: row.picked.text; font: Type.strong }
                    IconButton { enabled: row.picked.more; icon.name: Icons.add; text: `More ${row.modelData.text}`; onClicked: dialog.form.step(row.modelData.lineId, 1) }
                }
                Divider { anchors.bottom: parent.bottom; width: parent.width }
            }
        }
    }
}
