pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// One's own PIN, and what it guards on this device.
Page {
    id: page
    required property string restaurantId
    property MyPinController controller: MyPinController { restaurantId: page.restaurantId }
    readonly property bool wide: width >= Fit.expanded && controller.isSet
    title: "My PIN"
    tinted: true

    component Heading: Label {
        width: parent?.width ?? 0
        topPadding: 24
        bottomPadding: Space.small
        font: Qt.font({family: Type.family, pixelSize: Type.tag.pixelSize, weight: Font.Bold, letterSpacing: 0.8, capitalization: Font.AllUppercase})
        color: Colors.muted
        Accessible.role: Accessible.Heading
    }

    ScrollPane {
        anchors.fill: parent
        margin: Fit.margin(width, page.wide ? 1040 : 720, Space.large)
        above: Space.large
        below: 32
        Flow {
            width: parent.width
            spacing: page.wide ? 24 : 0
            Column {
                id: first
                width: page.wide ? (parent.width - 24) / 2 : parent.width
                Rectangle {
                    readonly property bool full: page.controller.isSet
                    readonly property color ink: full ? "white" : Colors.ink
                    id: hero
                    width: parent.width
                    height: about.height + 36
                    radius: Size.radius
                    color: full ? Colors.focus : Colors.raised
                    border.width: full ? 0 : 1
                    border.color: Colors.line
                    Column {
                        id: about
                        x: 18
                        y: 18
                        width: parent.width - 36
                        spacing: Space.small
                        Row {
                            spacing: Space.medium
                            Rectangle {
                                width: 44
                                height: 44
                                radius: Size.radius
                                color: hero.full ? "#33ffffff" : Colors.brandSoft
                                Icon { anchors.centerIn: parent; name: Icons.lock; size: 22; color: hero.full ? "white" : Colors.brandInk }
                            }
                            Label { height: 44; text: hero.full ? "Your PIN is on" : "No PIN yet"; font: Type.title; color: hero.ink; Accessible.role: Accessible.Heading }
                        }
                        Label {
                            width: parent.width
                            visible: !hero.full
                            wrapMode: Text.Wrap
                            text: "Set a PIN so nobody else can open Tillora on this device or cancel bills in your name."
                            font: Type.text
                            color: Colors.inkSoft
                        }
                        Repeater {
                            model: page.controller.facts
                            Row {
                                id: fact
                                required property string modelData
                                spacing: Space.small
                                Icon { anchors.verticalCenter: parent.verticalCenter; name: Icons.check; size: 16; color: "white" }
                                Label { text: fact.modelData; font: Type.small; color: "white" }
                            }
                        }
                    }
                }
                Item { width: 1; height: Space.large; visible: !page.controller.isSet }
                Button {
                    width: parent.width
                    visible: !page.controller.isSet
                    main: true
                    text: "Set a PIN"
                    onClicked: page.controller.choose()
                }
                Heading { text: page.controller.isSet ? "Your PIN" : "What a PIN does" }
                Box {
                    PinRow {
                        visible: page.controller.isSet
                        iconName: Icons.edit
                        leads: true
                        text: "Change PIN"
                        help: page.controller.approves ? "Also approves cancels on your staff’s phones" : "Your own 4 to 6 digits"
                        onClicked: page.controller.choose()
                    }
                    PinRow { visible: !page.controller.isSet; iconName: Icons.lock; text: "Locks Tillora"; help: "When it opens, and when it comes back after a while" }
                    PinRow { visible: !page.controller.isSet; iconName: Icons.shield; text: "Guards cancels, edits and settings"; help: "You choose which actions ask for it" }
                    PinRow {
                        visible: !page.controller.isSet && page.controller.approves
                        iconName: Icons.success
                        text: "Approves for your staff"
                        help: "Type it on a cashier’s phone to approve a cancel"
                    }
                }
                Heading { visible: page.controller.isSet; text: "Lock the app" }
                Box {
                    visible: page.controller.isSet
                    PinRow {
                        iconName: Icons.lock
                        switches: true
                        text: "Ask when Tillora opens"
                        help: "Every time it starts, and when it comes back"
                        value: page.controller.appLock
                        onChanged: value => page.controller.setAppLock(value)
                    }
                    Item {
                        width: parent?.width ?? 0
                        height: visible ? after.height + 28 : 0
                        visible: page.controller.appLock
                        Icon { x: 14; y: 16; name: Icons.clock; size: 19; color: Colors.muted }
                        Column {
                            id: after
                            x: 47
                            y: 14
                            width: parent.width - x - 14
                            spacing: Space.small
                            Label { text: "When it comes back after" }
                            Flow {
                                width: parent.width
                                spacing: Space.small
                                Repeater {
                                    model: page.controller.lockAfters
                                    Chip {
                                        required property var modelData
                                        text: modelData.text
                                        chosen: modelData.value === page.controller.lockAfter
                                        onClicked: page.controller.setLockAfter(modelData.value)
                                    }
                                }
                            }
                            Caption { width: parent.width; wrapMode: Text.Wrap; text: "Opening Tillora fresh always asks." }
                        }
                    }
                }
            }
            Column {
                width: first.width
                visible: page.controller.isSet
                Heading { topPadding: page.wide ? 0 : 24; text: "Ask for the PIN before" }
                Repeater {
                    model: page.controller.groups
                    Column {
                        id: group
                        required property var modelData
                        width: parent?.width ?? 0
                        bottomPadding: Space.large
                        spacing: Space.small
                        Label { text: group.modelData.label; font: Type.small; color: Colors.muted }
                        Box {
                            Repeater {
                                model: group.modelData.actions
                                PinRow {
                                    required property var modelData
                                    iconName: modelData.icon
                                    switches: true
                                    text: modelData.title
                                    help: modelData.help
                                    value: modelData.guarded
                                    onChanged: page.controller.toggle(modelData.action)
                                }
                            }
                        }
                    }
                }
                Remark {
                    width: parent.width
                    iconName: Icons.info
                    ink: Colors.muted
                    text: "After 5 wrong PINs in a row Tillora waits before the next try, longer each time. " + page.controller.whenForgotten
                }
                Item { width: 1; height: 24 }
                Button {
                    width: parent.width
                    height: 52
                    danger: true
                    enabled: !page.controller.busy
                    text: "Remove my PIN"
                    onClicked: page.controller.remove(true)
                }
            }
        }
    }
}
