pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks for a short text, with suggestions that take one click.
Dialog {
    id: dialog
    required property TextForm form
    required property string label
    required property string initial
    required property var suggestions
    maximumWidth: 440
    canConfirm: form.accepts(field.text)
    onConfirmed: form.submit(field.text)
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        WinLabeled {
            label: dialog.label
            TextField {
                id: field
                width: parent.width
                focus: true
                label: dialog.label
                text: dialog.initial
                maximumLength: Math.max(dialog.form.longest, dialog.initial.length)
                onAccepted: dialog.confirmed()
                Component.onCompleted: if (/^\d+$/.test(text)) selectAll()      // a number is typed anew, a note goes on
            }
        }
        ButtonFlow {
            visible: dialog.suggestions.length > 0
            Repeater {
                model: dialog.suggestions
                ReadyButton {
                    required property string modelData
                    text: modelData
                    onClicked: {
                        field.text = dialog.form.withSuggestion(field.text, modelData)
                        field.forceActiveFocus()
                    }
                }
            }
        }
    }
}
