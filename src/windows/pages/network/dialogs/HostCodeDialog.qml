import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The code of a host, typed or pasted.
Dialog {
    id: dialog
    required property HostCodeForm form
    title: "Enter host code"
    maximumWidth: 480
    confirmLabel: "Pair"
    canConfirm: form.found !== ""
    onConfirmed: form.submit()
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label { width: parent.width; wrapMode: Text.Wrap; text: "On the host, open Local network and tap Copy code." }
        Row {
            id: line
            width: parent.width
            spacing: Space.small
            TextField {
                width: parent.width - paste.width - parent.spacing
                focus: true
                label: "Host code"
                clearable: true
                placeholderText: "tilan:192.168.1.20:8790:…"
                text: dialog.form.text
                onTextEdited: dialog.form.text = text
                onAccepted: dialog.form.submit()
            }
            Button { id: paste; icon.name: Icons.paste; text: "Paste code"; onClicked: dialog.form.paste() }
        }
        Caption {
            width: parent.width
            height: 2 * Space.large          // its place is there before it is
            wrapMode: Text.Wrap
            text: dialog.form.found !== "" ? dialog.form.found : dialog.form.problem
            color: dialog.form.found !== "" ? WinPalette.successInk : WinPalette.dangerInk
        }
    }
}
