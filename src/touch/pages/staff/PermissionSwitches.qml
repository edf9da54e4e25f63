pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Every permission, by group. What a switch takes along is said below it all.
Column {
    id: switches
    required property PermissionsForm rights
    width: parent?.width ?? 0
    spacing: Space.medium
    Repeater {
        model: switches.rights.groups
        Column {
            id: group
            required property var modelData
            width: parent?.width ?? 0
            Item {
                width: parent.width
                height: Math.max(44, name.height)
                Label {
                    id: name
                    anchors.verticalCenter: parent.verticalCenter
                    text: `${group.modelData.title}  ${group.modelData.on}/${group.modelData.count}`
                    font: Type.section
                    Accessible.role: Accessible.Heading
                }
                TextButton {
                    anchors { right: parent.right; rightMargin: (implicitContentWidth - width) / 2; verticalCenter: parent.verticalCenter }     // its word ends with the box
                    text: group.modelData.on === group.modelData.count ? "None" : "All"
                    Accessible.name: `${text}: ${group.modelData.title}`
                    onClicked: switches.rights.setGroup(group.modelData.title, text === "All")
                }
            }
            Box {
                Repeater {
                    model: group.modelData.perms
                    SwitchRow {
                        required property var modelData
                        text: modelData.label
                        help: modelData.detail
                        value: modelData.on
                        onChanged: switches.rights.toggle(modelData.key)
                    }
                }
            }
        }
    }
}
