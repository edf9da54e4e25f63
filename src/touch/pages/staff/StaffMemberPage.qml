pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// One person of the staff: their role, what they may do, a code for a new phone.
Page {
    id: page
    required property string restaurantId
    required property var member
    readonly property bool isKitchen: member.role === "kitchen"
    property StaffController staff: StaffController {
        restaurantId: page.restaurantId
        onRemoved: Routes.goBack()
    }
    property PermissionsForm rights: PermissionsForm {
        restaurantId: page.restaurantId
        member: page.member
        onFinished: draft => page.member = Object.assign({}, page.member, {role: draft.role, perms: draft.perms})
    }
    title: pane.contentY > pane.above + names.height ? member.name : ""      // once it has left below
    tinted: true
    readonly property var mayLeave: rights.unsaved ? () => question.open() : undefined
    function goBack(): bool {
        if (rights.unsaved)
            question.open()
        return rights.unsaved
    }
    ScrollPane {
        id: pane
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 720, Space.large)
        above: Space.large
        below: Space.large
        spacing: Space.medium
        Item {
            width: parent.width
            height: Math.max(64, names.height)
            Monogram { id: face; size: 64; person: true; color: Colors.raised; border.color: Colors.line; text: page.member.name.split(/\s+/).slice(0, 2).map(word => word.charAt(0).toUpperCase()).join("") }
            Column {
                id: names
                anchors { left: face.right; leftMargin: Space.large; right: parent.right; verticalCenter: face.verticalCenter }
                spacing: 4
                Label { width: parent.width; wrapMode: Text.Wrap; text: page.member.name; font: Type.sheet; Accessible.role: Accessible.Heading }
                Caption {
                    width: parent.width
                    text: [Array.from(page.rights.roles).find(role => role.value === page.rights.draft.role)?.label, page.rights.isPreset || page.isKitchen ? "" : "Custom",
                           "Joined " + Qt.formatDate(new Date(page.member.joinedAt * 1000), "d MMM")].filter(part => part).join(" · ")
                }
            }
        }
        Label {
            width: parent.width
            visible: page.member.also !== ""
            wrapMode: Text.Wrap
            text: `Also ${page.member.also}. They switch restaurants on their phone; the role here is for this restaurant only.`
            color: Colors.inkSoft
        }
        Card {
            visible: !page.isKitchen
            title: "Role"
            SegmentedTabs {
                width: parent.width
                options: Array.from(page.rights.roles).filter(role => role.value !== "kitchen").map(role => ({value: role.value, text: role.label}))
                selected: page.rights.draft.role
                onChanged: value => page.rights.pickRole(value)
            }
            Caption { width: parent.width; topPadding: Space.small; wrapMode: Text.Wrap; text: "Picking a role sets the switches below to it." }
        }
        Card {
            visible: !page.isKitchen
            title: `Permissions · ${page.rights.draft.perms.length} of ${page.rights.total}`
            action: page.rights.isPreset ? "" : `Reset to ${Array.from(page.rights.roles).find(role => role.value === page.rights.draft.role)?.label ?? ""}`
            onActionWanted: page.rights.reset()
            PermissionSwitches { rights: page.rights }
            Caption {
                width: parent.width
                topPadding: Space.medium
                wrapMode: Text.Wrap
                text: "Changes reach their phone within an hour, or at once when they reopen the app."
            }
        }
        Label {
            width: parent.width
            visible: page.isKitchen
            wrapMode: Text.Wrap
            text: "A kitchen display: sees KOTs only and moves items through cooking, ready and served. Joins on the app or the web."
        }
    }
    ActionBar {
        id: foot
        anchors.bottom: parent.bottom
        Column {
            width: parent.width
            visible: page.rights.unsaved
            spacing: Space.small
            Remark { iconName: Icons.info; text: page.rights.note; ink: Colors.brandInk }
            Button { width: parent.width; main: true; enabled: !page.rights.saving; text: "Save changes"; onClicked: page.rights.save() }
        }
        Row {
            readonly property real each: (parent.width - spacing) / 2
            visible: !page.rights.unsaved
            spacing: Space.medium
            Button { width: parent.each; height: Size.action; text: "New code"; onClicked: page.staff.newCode(page.member.id, "") }
            Button { width: parent.each; height: Size.action; danger: true; text: "Remove"; onClicked: page.staff.remove(page.member.id) }
        }
    }
    ConfirmDialog {
        id: question
        title: "Discard changes?"
        message: `The changes to ${page.member.name}’s permissions are not saved.`
        confirmLabel: "Discard"
        cancelLabel: "Keep editing"
        danger: true
        onAnswered: {
            page.rights.discard()
            Navigation.pop()
        }
        onRejected: Routes.wanted = ""
    }
}
