import QtQuick
import Tillora.Windows

// What one person may do.
WinFormFrame {
    id: page
    required property string restaurantId
    required property var member
    required property StaffController staff
    form: PermissionsForm { id: rights; restaurantId: page.restaurantId; member: page.member }
    title: member.name === "" ? "Permissions" : `Permissions · ${member.name}`
    subtitle: "A role is a starting set of permissions. Change any of them below for this person."
    atFoot: Button {
        x: -leftPadding                  // its text stands below the switches
        quiet: true
        danger: true
        text: "Remove"
        onClicked: page.staff.remove(page.member.id)
    }
    PermissionSwitches { rights: rights }
    Caption {
        width: parent?.width ?? 0
        wrapMode: Text.Wrap
        text: "Only you, the owner, manage staff, and you can always do everything. Changes reach their phone within an hour, or at once when they reopen the app."
    }
}
