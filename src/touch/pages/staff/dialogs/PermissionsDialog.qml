import QtQuick
import Tillora.Kit
import Tillora.Touch

// What somebody may do who is still to join.
Sheet {
    id: dialog
    required property PermissionsQuestion form
    property PermissionsForm rights: PermissionsForm { member: dialog.form.member }
    title: form.member.name === "" ? "What can they do?" : `What can ${form.member.name.split(" ")[0]} do?`
    confirmLabel: `Save · ${rights.draft.perms.length} of ${rights.total}`
    onConfirmed: form.choose(rights.draft)
    actions: TextButton {
        anchors.verticalCenter: parent?.verticalCenter
        enabled: dialog.rights.draft.perms.length > 0
        text: "Clear all"
        onClicked: dialog.rights.clearAll()
    }
    pinned: Column {                         // what a switch took along; its room is always there, so that it covers none
        width: parent.width
        bottomPadding: Space.small
        Rectangle {
            width: parent.width
            height: 16 + Math.max(2 * Type.lineHeight(note.font.pixelSize), note.height)
            radius: Size.radius
            color: dialog.rights.note !== "" ? Colors.brandSoft : Colors.fill
            Label {
                id: note
                x: Space.medium
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width - 2 * x
                wrapMode: Text.Wrap
                text: dialog.rights.note || "Tap to turn each one on or off."
                font: Type.small
                color: dialog.rights.note !== "" ? Colors.brandInk : Colors.muted
            }
        }
    }
    Column {
        width: parent.width
        spacing: Space.medium
        Chips {
            width: parent.width
            options: Array.from(dialog.rights.roles).filter(role => role.value !== "kitchen").map(role => ({value: role.value, text: role.label}))
            selected: dialog.rights.isPreset ? dialog.rights.draft.role : ""
            onChanged: value => dialog.rights.pickRole(value)
        }
        PermissionSwitches { rights: dialog.rights }
    }
}
