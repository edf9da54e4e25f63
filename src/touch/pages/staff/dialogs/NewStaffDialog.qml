import QtQuick
import Tillora.Kit
import Tillora.Touch

// A name and a role give a code to join with.
Sheet {
    id: dialog
    required property NewStaffForm form
    title: form.isKitchen ? "Add a KDS device" : "Add staff"
    confirmLabel: form.places === "" ? "Make join code" : `Add to ${form.restaurant}`
    canConfirm: form.canCreate
    onConfirmed: form.create()
    Column {
        width: parent.width
        spacing: Space.large
        Label {
            width: parent.width
            visible: dialog.form.places !== ""
            wrapMode: Text.Wrap
            text: `${dialog.form.name} · ${dialog.form.places}`
            font: Type.strong
        }
        FormField {
            visible: dialog.form.places === ""
            label: dialog.form.isKitchen ? "Name this screen" : "Their name"
            error: dialog.form.error
            TextField {
                width: parent.width
                focus: true
                label: dialog.form.isKitchen ? "Name this screen" : "Their name"
                placeholderText: dialog.form.isKitchen ? "e.g. Main kitchen, Bar" : "Full name"
                maximumLength: 60
                text: dialog.form.name
                invalid: dialog.form.error !== ""
                onTextEdited: dialog.form.name = text
                onAccepted: if (dialog.canConfirm) dialog.confirmed()
            }
        }
        FormField {
            visible: !dialog.form.isKitchen
            label: "Role"
            Chips {
                width: parent.width
                options: dialog.form.roles
                selected: dialog.form.role
                onChanged: value => dialog.form.role = value
            }
        }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: dialog.form.about }
        Button {
            width: parent.width
            visible: !dialog.form.isKitchen && dialog.form.role !== ""
            icon.name: Icons.adjust
            text: "Customize what they can do"
            onClicked: dialog.form.customize()
        }
    }
}
