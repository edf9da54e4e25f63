pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// A name and a role give a code to join with.
Dialog {
    id: dialog
    required property NewStaffForm form
    title: form.isKitchen ? "Add a KDS device" : "Add staff"
    maximumWidth: 520
    confirmLabel: "Make code"
    canConfirm: form.canCreate
    onConfirmed: form.create()
    Column {
        width: dialog.availableWidth
        spacing: Space.large
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: dialog.form.isKitchen
                ? "You get a code to type on the kitchen tablet, in the Tillora app or the web app. It works once, for the next 9 hours, and that screen then shows only the kitchen display."
                : "You get a code to give them. It works once, on their phone, for the next 9 hours."
        }
        WinLabeled {
            label: dialog.form.isKitchen ? "Name this screen" : "Full name"
            error: dialog.form.error
            TextField {
                width: parent.width
                focus: true
                label: dialog.form.isKitchen ? "Name this screen" : "Full name"
                placeholderText: dialog.form.isKitchen ? "e.g. Main kitchen, Bar" : "Full name"
                maximumLength: 60
                text: dialog.form.name
                invalid: dialog.form.error !== ""
                onTextEdited: dialog.form.name = text
                onAccepted: if (dialog.canConfirm) dialog.confirmed()
            }
        }
        WinLabeled {
            visible: !dialog.form.isKitchen
            label: "Role"
            WinChips {
                options: dialog.form.roles
                selected: dialog.form.role
                onChanged: value => dialog.form.role = value
            }
        }
        Column {
            width: parent.width
            visible: !dialog.form.isKitchen
            spacing: Space.small
            Caption {
                width: parent.width
                height: 2 * lineHeight           // room for the longest, so that a choice moves nothing
                verticalAlignment: Text.AlignTop
                wrapMode: Text.Wrap
                text: dialog.form.about
                color: dialog.form.custom ? WinPalette.accentText : WinPalette.textSecondary
            }
            Item {
                width: parent.width
                height: customize.height
                LinkButton { id: customize; visible: dialog.form.role !== ""; text: "Customize permissions"; onClicked: dialog.form.customize() }
            }
        }
    }
}
