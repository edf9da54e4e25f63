pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Who changed what on a bill, the newest edit first.
Sheet {
    id: dialog
    required property BillEditsForm form
    title: form.title
    subtitle: form.detail

    component Change: Item {
        id: change
        required property var modelData      // {kind, title, detail}
        readonly property color ink: [Colors.brandInk, Colors.warning, Colors.danger][modelData.kind]
        width: parent?.width ?? 0
        implicitHeight: Math.max(24, texts.height) + 10
        Rectangle {
            y: 5
            width: 24
            height: 24
            radius: Size.radius
            color: [Colors.brandSoft, Colors.warningSoft, Colors.dangerSoft][change.modelData.kind]
            Icon {
                anchors.centerIn: parent
                size: 14
                name: [Icons.add, Icons.edit, Icons.minus][change.modelData.kind]
                color: change.ink
            }
        }
        Column {
            id: texts
            x: 34
            y: 5
            width: parent.width - x
            Label { width: parent.width; wrapMode: Text.Wrap; text: change.modelData.title }
            Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: change.modelData.detail }
        }
    }

    Column {
        width: parent.width
        spacing: Space.medium
        Repeater {
            model: dialog.form.edits
            Rectangle {
                id: edit
                required property var modelData      // {title, when, changes}
                width: parent.width
                height: content.height + 24
                radius: Size.radius
                color: Colors.raised
                border.color: Colors.line
                Column {
                    id: content
                    x: 14
                    y: 12
                    width: parent.width - 28
                    Label { text: edit.modelData.title; font: Type.strong }
                    Caption { width: parent.width; wrapMode: Text.Wrap; text: edit.modelData.when }
                    Repeater {
                        model: edit.modelData.changes
                        Change {}
                    }
                }
            }
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: dialog.form.rest
        }
    }
}
