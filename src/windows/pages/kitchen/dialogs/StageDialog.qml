pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Moves a dish to any stage.
Dialog {
    id: dialog
    required property StageForm form
    title: form.name
    maximumWidth: 420
    confirmLabel: ""
    closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutside
    Column {
        width: dialog.availableWidth
        spacing: Space.tiny
        Label { width: parent.width; bottomPadding: Space.small; text: "Move this item to" }
        Repeater {
            model: 4
            WinRow {
                id: option
                required property int index
                readonly property StageLook look: StageLook { stage: option.index }
                readonly property bool now: index === dialog.form.now
                width: parent?.width ?? 0
                label: now ? `${look.label}, now` : look.label
                selected: now
                focus: now
                onClicked: dialog.form.choose(index)
                WinIconLabel {
                    anchors.verticalCenter: parent?.verticalCenter
                    icon: option.look.icon
                    iconColor: option.look.dot
                    label: option.look.label
                }
                Label { anchors { right: parent?.right; verticalCenter: parent?.verticalCenter } visible: option.now; text: "Now"; color: WinPalette.textSecondary }
            }
        }
    }
}
