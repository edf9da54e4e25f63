pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// A role to start from, and every permission by itself.
Column {
    id: switches
    required property PermissionsForm rights
    width: parent?.width ?? 0
    spacing: 14
    Row {
        width: parent.width
        spacing: Space.small
        Select {
            width: parent.width - reset.width - parent.spacing
            label: "Role"
            model: switches.rights.roles
            value: switches.rights.draft.role
            onChanged: value => switches.rights.pickRole(value)
        }
        Button { id: reset; text: "Reset"; enabled: !switches.rights.isPreset; onClicked: switches.rights.reset() }
    }
    WinIconLabel {
        icon: switches.rights.isPreset ? Icons.check : Icons.edit
        iconColor: switches.rights.isPreset ? WinPalette.successInk : WinPalette.accentText
        label: switches.rights.summary
        font: Type.captionStrong
    }
    Repeater {
        model: switches.rights.groups
        Column {
            id: group
            required property var modelData
            width: parent?.width ?? 0
            spacing: Space.tiny
            WinGroupLabel { width: parent.width; title: group.modelData.title }
            Repeater {
                model: group.modelData.perms
                WinSwitchRow {
                    required property var modelData
                    title: modelData.label
                    subtitle: modelData.detail
                    value: modelData.on
                    onChanged: switches.rights.toggle(modelData.key)
                }
            }
        }
    }
}
