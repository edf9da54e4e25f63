pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What is behind an entry of an account.
Dialog {
    id: dialog
    required property AccountEntryForm form
    maximumWidth: 480
    title: form.title
    confirmLabel: "Close"
    cancelLabel: ""
    removeLabel: form.canReverse ? "Reverse this entry" : ""
    onConfirmed: close()
    onRemoved: form.reverse()
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Item {
            width: parent.width
            height: 32
            WinThumb { id: picture; size: 32; icon: dialog.form.icon; tone: dialog.form.came ? Tint.Success : Tint.Neutral }
            Label {
                anchors { left: picture.right; leftMargin: Space.medium; verticalCenter: parent.verticalCenter }
                text: dialog.form.when
                color: WinPalette.textSecondary
            }
            WinBadge {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                visible: text !== ""
                text: dialog.form.tag
                tone: dialog.form.reversed ? Tint.Neutral : Tint.Warning
            }
        }
        Panel {
            id: sum
            tone: dialog.form.came ? Tint.Success : Tint.Neutral
            margin: Space.large
            Label {
                text: dialog.form.amount
                font { family: Type.titleFamily; pixelSize: 28; weight: Font.DemiBold; strikeout: dialog.form.reversed }
                color: dialog.form.reversed ? WinPalette.textSecondary : sum.ink
            }
        }
        Panel {
            Repeater {
                model: dialog.form.facts
                WinKeyValue {
                    required property var modelData
                    required property int index
                    label: modelData.text
                    value: modelData.value
                    lined: index > 0
                }
            }
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: dialog.form.hint
        }
    }
}
