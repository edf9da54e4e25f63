import QtQuick
import Tillora.Windows

// What one person may do.
WinFormFrame {
    id: page
    required property string restaurantId
    required property var member
    form: PermissionsForm { id: rights; restaurantId: page.restaurantId; member: page.member }
    title: member.name === "" ? "Permissions" : `Permissions · ${member.name}`
    subtitle: "A role is a starting set of permissions. Change any of them below for this person."
    PermissionSwitches { rights: rights }
    Caption {
        width: parent?.width ?? 0
        wrapMode: Text.Wrap
        text: "Only you, the owner, manage staff, and you can always do everything. Changes reach their phone within an hour, or at once when they reopen the app."
    }
}
