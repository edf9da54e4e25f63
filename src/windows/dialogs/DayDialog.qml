pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks for a day: one click for those that are wanted most, a month for the others.
Dialog {
    id: dialog
    required property DayForm form
    title: form.title
    confirmLabel: ""
    maximumWidth: 7 * 36 + 2 * Space.page
    closePolicy: Dialog.CloseOnEscape | Dialog.CloseOnPressOutside
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Column {
            x: -Space.small
            width: parent.width + 2 * Space.small
            Repeater {
                model: dialog.form.quick
                WinRow {
                    id: row
                    required property var modelData
                    width: parent?.width ?? 0
                    implicitHeight: 32
                    horizontalPadding: Space.small
                    enabled: modelData.allowed
                    label: modelData.text
                    selected: modelData.day === dialog.form.selected
                    onClicked: dialog.form.pick(modelData.day)
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        text: row.modelData.text
                        Accessible.ignored: true
                    }
                    Caption {
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        text: row.modelData.caption.replace("\n", " · ")
                    }
                }
            }
        }
        Divider { width: parent.width }
        MonthGrid {
            focus: true
            calendar: dialog.form.calendar
            chosen: dialog.form.selected
            onPicked: day => dialog.form.pick(day)
        }
    }
}
