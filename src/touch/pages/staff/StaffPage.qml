pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Who works here, and who is about to join.
Page {
    id: page
    required property string restaurantId
    property StaffController staff: StaffController { restaurantId: page.restaurantId }
    property bool showsEarlier: false
    readonly property bool none: staff.known && staff.search === "" && staff.filter === "" && staff.team.length + staff.waiting.length + staff.earlier.length === 0
    title: "Staff"
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 720, Space.large)
        above: Space.small
        below: Space.large
        spacing: Space.medium
        EmptyState {
            visible: !page.staff.known
            icon: Icons.staff
            title: page.staff.error === "" ? "Loading…" : page.staff.error
            action: page.staff.error === "" ? "" : "Try again"
            onActionWanted: page.staff.load()
        }
        EmptyState {
            visible: page.none
            icon: Icons.staff
            title: "No staff yet. Add someone to get a link and code they can join with on their own phone."
        }
        TextField {
            width: parent.width
            visible: page.staff.known && !page.none
            label: "Search by name"
            placeholderText: "Search by name"
            icon: Icons.search
            clearLabel: "Clear search"
            text: page.staff.search
            onTextChanged: if (text !== page.staff.search) page.staff.search = text
        }
        Chips {
            width: parent.width
            visible: page.staff.known && !page.none
            options: Array.from(page.staff.filters).map(filter => ({value: filter.value, text: `${filter.text} ${filter.count}`}))
            selected: page.staff.filter
            onChanged: value => page.staff.filter = value
        }
        Rectangle {
            width: parent.width
            height: waiting.height + 28
            visible: page.staff.waiting.length > 0
            radius: Size.radius
            color: Colors.warningSoft
            border.color: Colors.amber
            Column {
                id: waiting
                x: 14
                y: 14
                width: parent.width - 28
                spacing: Space.medium
                Item {
                    width: parent.width
                    height: heading.height
                    Label { id: heading; text: "Waiting to join"; font: Type.section; Accessible.role: Accessible.Heading }
                    Tag { anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        text: page.staff.waiting.length === 1 ? "1 code" : `${page.staff.waiting.length} codes` }
                }
                Repeater {
                    model: page.staff.waiting
                    Item {
                        id: invite
                        required property var modelData
                        width: waiting.width
                        height: Math.max(words.height, 48)
                        Monogram { id: face; anchors.verticalCenter: parent.verticalCenter; visible: waiting.width >= 300 * Type.scale; person: true; text: invite.modelData.initials }
                        Column {
                            id: words
                            anchors { left: face.visible ? face.right : parent.left; leftMargin: face.visible ? Space.medium : 0; right: again.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
                            Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: invite.modelData.name; font: Type.strong }
                            Caption { width: parent.width; wrapMode: Text.Wrap; text: `${invite.modelData.label} · ${invite.modelData.left}` }
                        }
                        TextButton {
                            id: again
                            anchors { right: cancel.left; verticalCenter: parent.verticalCenter }
                            text: "New code"
                            onClicked: page.staff.newCode("", invite.modelData.inviteId)
                        }
                        IconButton {
                            id: cancel
                            anchors { right: parent.right; rightMargin: -10; verticalCenter: parent.verticalCenter }
                            icon.name: Icons.close
                            text: `Cancel code for ${invite.modelData.name}`
                            onClicked: page.staff.cancel(invite.modelData.inviteId)
                        }
                    }
                }
            }
        }
        Repeater {
            model: page.staff.sections
            Column {
                id: section
                required property var modelData
                width: parent?.width ?? 0
                Item {
                    width: parent.width
                    height: 40
                    Label {
                        anchors.bottom: parent.bottom
                        anchors.bottomMargin: 6
                        text: section.modelData.title.toUpperCase()
                        font: Type.captionStrong
                        color: Colors.muted
                        Accessible.name: section.modelData.title
                        Accessible.role: Accessible.Heading
                    }
                    Caption { anchors { right: parent.right; bottom: parent.bottom; bottomMargin: 6 } text: section.modelData.hint }
                }
                Repeater {
                    model: section.modelData.members
                    Entry {
                        id: member
                        required property var modelData
                        x: -Space.large
                        width: section.width + 2 * Space.large
                        inset: page.width > Fit.readable + 2 * Space.large
                        text: modelData.name
                        detail: modelData.brief
                        onClicked: Navigation.push("StaffMemberPage", {restaurantId: page.restaurantId, member: modelData.member})
                    }
                }
            }
        }
        EvenText {
            visible: page.staff.known && !page.none && page.staff.sections.length + page.staff.waiting.length + page.staff.earlier.length === 0
            text: page.staff.search.trim() !== "" ? `No one called “${page.staff.search.trim()}”.`
                : `No ${(Array.from(page.staff.filters).find(filter => filter.value === page.staff.filter)?.text ?? "").toLowerCase()} yet.`
            color: Colors.muted
        }
        TextButton {
            visible: page.staff.earlier.length > 0
            text: `Earlier codes · ${page.staff.earlier.length}`
            onClicked: page.showsEarlier = !page.showsEarlier
        }
        Repeater {
            model: page.showsEarlier ? page.staff.earlier : []
            Entry {
                id: code
                required property var modelData
                leads: false
                text: modelData.name
                detail: `${modelData.label} · ${modelData.state}`
                TextButton {
                    visible: code.modelData.tone === Tint.Warning
                    text: "New code"
                    onClicked: page.staff.newCode("", code.modelData.inviteId)
                }
            }
        }
    }
    ActionBar {
        id: foot
        anchors.bottom: parent.bottom
        Button {
            width: parent.width
            main: true
            enabled: page.staff.known
            icon.name: Icons.add
            text: "Add staff"
            onClicked: page.staff.addAnybody()
        }
    }
}
