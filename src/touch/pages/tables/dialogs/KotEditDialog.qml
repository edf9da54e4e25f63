pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How many of each dish a KOT shall have.
Sheet {
    id: dialog
    required property KotEditForm form
    title: form.title
    subtitle: form.message
    confirmLabel: form.confirmLabel
    canConfirm: form.canConfirm
    unsaved: form.canConfirm
    onConfirmed: form.confirm()
    Column {
        width: parent.width
        Repeater {
            model: dialog.form.lines
            Item {
                id: row
                required property var modelData
                readonly property var now: dialog.form.edited[modelData.lineId]
                width: parent?.width ?? 0
                height: Math.max(60, words.height + 16)
                Column {
                    id: words
                    anchors { left: parent.left; right: steps.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
                    Label {
                        width: parent.width
                        wrapMode: Text.Wrap
                        text: row.modelData.name
                        font { family: Type.family; pixelSize: Type.strong.pixelSize; weight: Font.DemiBold; strikeout: row.now.off }
                        color: row.now.off ? Colors.muted : Colors.ink
                    }
                    Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: row.now.change; color: row.now.warns ? Colors.danger : Colors.brand }
                }
                Stepper {
                    id: steps
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    label: row.modelData.name
                    text: row.now.text
                    isLast: row.now.isLast
                    canLess: row.now.canLess
                    canMore: row.now.canMore
                    less: `${row.now.less} ${row.modelData.name}`
                    more: `More ${row.modelData.name}`
                    onLessWanted: dialog.form.step(row.modelData.lineId, -1)
                    onMoreWanted: dialog.form.step(row.modelData.lineId, 1)
                }
                Divider { anchors.bottom: parent.bottom }
            }
        }
    }
}
