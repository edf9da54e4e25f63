import QtQuick
import Tillora.Kit
import Tillora.Windows

// What somebody may do who is still to join.
Dialog {
    id: dialog
    required property PermissionsQuestion form
    title: form.member.name === "" ? "Permissions" : `Permissions · ${form.member.name}`
    maximumWidth: 560
    maximumHeight: 720
    confirmLabel: "Done"
    onConfirmed: form.choose(rights.draft)
    property PermissionsForm rights: PermissionsForm { member: dialog.form.member }
    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.medium             // for the scroll bar
        focus: true
        PermissionSwitches { rights: dialog.rights }
    }
}
