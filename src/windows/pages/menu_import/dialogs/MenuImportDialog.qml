pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Rows of a spreadsheet become dishes. What was read of them shows below while they are typed.
Dialog {
    id: dialog
    required property MenuImportForm form
    title: "Import menu"
    maximumWidth: 900
    confirmLabel: form.importLabel
    canConfirm: form.canImport
    onConfirmed: form.importAll()
    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.medium             // for the scroll bar
        Column {
            width: parent?.width ?? 0
            spacing: Space.medium
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                text: "Copy rows from Excel or Google Sheets and paste them here, one dish per row. Columns: Category, Name, Price, Tax %, Type (Veg / Non-veg / Egg), HSN, Sizes. A dish already in that category gets the new price."
            }
            Row {
                spacing: Space.small
                Button { icon.name: Icons.paste; text: "Paste"; onClicked: dialog.form.paste() }
                Button { quiet: true; text: "Show an example"; onClicked: dialog.form.showExample() }
            }
            TextArea {
                width: parent.width
                focus: true
                label: "Rows"
                minLines: 6
                maxLines: 6
                tabStop: 116             // longer names are rare
                placeholderText: "Category\tName\tPrice\tTax %\tType"
                text: dialog.form.text
                onTextEdited: dialog.form.text = text
            }
            Column {
                width: parent.width
                visible: dialog.form.summary !== ""
                spacing: Space.tiny
                Label { width: parent.width; wrapMode: Text.Wrap; text: dialog.form.summary; font: Type.strong }
                Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: dialog.form.taxNote }
                Repeater {
                    model: dialog.form.problems
                    Caption { required property string modelData; width: parent?.width ?? 0; wrapMode: Text.Wrap; text: modelData; color: WinPalette.toneInk[Tint.Warning] }
                }
                Item { width: 1; height: Space.tiny }
                Repeater {
                    model: dialog.form.dishes
                    Label { required property string modelData; width: parent?.width ?? 0; elide: Text.ElideRight; text: modelData; color: WinPalette.textSecondary }
                }
            }
        }
    }
}
