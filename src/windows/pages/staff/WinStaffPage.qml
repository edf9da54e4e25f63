pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Who works here, who is about to join, and what the chosen one may do.
FocusScope {
    id: page
    required property string restaurantId
    property StaffController staff: StaffController { restaurantId: page.restaurantId }
    readonly property alias pages: both
    WinEmpty {
        anchors.centerIn: parent
        visible: !page.staff.isOwner
        icon: Icons.staff
        title: "Only the owner manages staff"
    }
    ListAndForm {
        id: both
        anchors.fill: parent
        visible: page.staff.isOwner
        focus: true
        formWidth: 460
        icon: Icons.shield
        title: "Role and permissions"
        hint: "Pick someone in the team to see and change what they may do."
        onFinished: result => { if (result) page.staff.load() }
        ScrollPane {
            anchors.fill: parent
            margin: Space.page
            above: Space.page
            below: Space.page
            spacing: 14
            WinPageHeader {
                width: parent.width
                title: "Staff"
                subtitle: "Only the owner sees this page."
                IconButton { icon.name: Icons.refresh; text: "Refresh"; onClicked: page.staff.load() }
                Button { enabled: page.staff.known; icon.name: Icons.devices; text: "Add a KDS device"; onClicked: page.staff.add(true) }
                Button { enabled: page.staff.known; main: true; icon.name: Icons.add; text: "Add staff"; onClicked: page.staff.add(false) }
            }
            ProgressRing {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: !page.staff.known && page.staff.error === ""
            }
            WinCard {
                width: parent.width
                visible: !page.staff.known && page.staff.error !== ""
                WinRetry { width: parent.width; message: page.staff.error; onRetry: page.staff.load() }
            }
            WinEmpty {
                width: parent.width
                visible: page.staff.known && page.staff.team.length === 0 && page.staff.waiting.length === 0
                framed: true
                icon: Icons.staff
                title: "No staff yet"
                message: "No staff yet. Add someone to make a code they can join with on their own phone."
                action: "Add staff"
                onActed: page.staff.add(false)
            }
            WinSection {
                width: parent.width
                visible: page.staff.waiting.length > 0
                title: "Waiting to join"
                margin: Space.small
                Repeater {
                    model: page.staff.waiting
                    InviteRow {
                        required property var modelData
                        invite: modelData
                        staff: page.staff
                    }
                }
            }
            WinSection {
                width: parent.width
                visible: page.staff.team.length > 0
                title: `Team · ${page.staff.team.length}`
                margin: Space.small
                Repeater {
                    model: page.staff.team
                    MemberRow {
                        required property var modelData
                        member: modelData
                        staff: page.staff
                        selected: both.shown?.member.id === modelData.memberId
                        onClicked: both.open("WinPermissionsPage", {restaurantId: page.restaurantId, member: modelData.member, staff: page.staff})
                    }
                }
            }
            WinSection {
                width: parent.width
                visible: page.staff.earlier.length > 0
                title: "Earlier codes"
                margin: Space.small
                Repeater {
                    model: page.staff.earlier
                    RecordRow {
                        id: code
                        required property var modelData
                        title: modelData.name
                        detail: modelData.label
                        focusPolicy: Qt.NoFocus
                        background: null
                        lead: WinMonogram { round: true; quiet: true; size: 36; opacity: 0.55; text: code.modelData.initials }
                        trailing: [
                            WinBadge { text: code.modelData.state; tone: code.modelData.tone; plain: tone === Tint.Success },
                            IconButton {
                                visible: code.modelData.renewable
                                icon.name: Icons.refresh
                                text: "Make a new code"
                                Accessible.name: `Make a new code for ${code.modelData.name}`
                                onClicked: page.staff.newCode("", code.modelData.inviteId)
                            }
                        ]
                    }
                }
            }
        }
    }
    Connections {
        target: page.staff
        function onRemoved(memberId: string): void {
            if (both.opened?.properties.member.id === memberId)
                both.end(undefined)
        }
    }
}
