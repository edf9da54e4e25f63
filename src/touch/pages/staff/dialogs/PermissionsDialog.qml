import QtQuick
import Tillora.Kit
import Tillora.Touch

// What somebody may do who is still to join.
Sheet {
    id: dialog
    required property PermissionsQuestion form
    property PermissionsForm rights: PermissionsForm { member: dialog.form.member }
    title: form.member.name === "" ? "What can they do?" : `What can ${form.member.name.split(" ")[0]} do?`
    subtitle: "Tap to turn each one on or off."
    confirmLabel: `Save · ${rights.draft.perms.length} of ${rights.total}`
    onConfirmed: form.choose(rights.draft)
    Column {
        width: parent.width
        spacing: Space.medium
        Chips {
            width: parent.width
            options: Array.from(dialog.rights.roles).filter(role => role.value !== "kitchen").map(role => ({value: role.value, text: role.label}))
            selected: dialog.rights.isPreset ? dialog.rights.draft.role : ""
            onChanged: value => dialog.rights.pickRole(value)
        }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: dialog.rights.note; color: Colors.brandInk }
        PermissionSwitches { rights: dialog.rights }
    }
}
