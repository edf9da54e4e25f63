pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Who changed what on a bill, the newest edit first.
Dialog {
    id: dialog
    required property BillEditsForm form
    maximumWidth: 560
    title: form.title
    confirmLabel: "Close"
    cancelLabel: ""
    closePolicy: Dialog.CloseOnEscape | Dialog.CloseOnPressOutside
    onConfirmed: reject()

    component Change: Item {
        id: change
        required property var modelData      // {kind, title, detail}
        readonly property int tone: [Tint.Success, Tint.Warning, Tint.Danger][modelData.kind]
        width: parent?.width ?? 0
        implicitHeight: texts.height + 10
        Rectangle {
            y: 5
            width: 22
            height: 22
            radius: 6
            color: WinPalette.toneFill[change.tone]
            Icon {
                anchors.centerIn: parent
                size: 12
                name: [Icons.add, Icons.move, Icons.minus][change.modelData.kind]
                color: WinPalette.toneInk[change.tone]
            }
        }
        Column {
            id: texts
            x: 32
            y: 5
            width: parent.width - x
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                text: change.modelData.title
            }
            Label {
                width: parent.width
                visible: text !== ""
                wrapMode: Text.Wrap
                text: change.modelData.detail
                color: WinPalette.textSecondary
            }
        }
    }

    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label {
            text: dialog.form.detail
            color: WinPalette.textSecondary
        }
        ScrollPane {
            width: parent.width
            height: Math.min(contentHeight, 0.6 * (dialog.window?.height ?? 0))
            margin: 0
            spacing: Space.medium
            Repeater {
                model: dialog.form.edits
                Panel {
                    id: edit
                    required property var modelData      // {title, when, changes}
                    WinKeyValue {
                        label: edit.modelData.title
                        value: edit.modelData.when
                        bold: true
                    }
                    Repeater {
                        model: edit.modelData.changes
                        Change {}
                    }
                }
            }
            Label {
                width: parent.width
                visible: text !== ""
                wrapMode: Text.Wrap
                text: dialog.form.rest
                color: WinPalette.textSecondary
            }
        }
    }
}
