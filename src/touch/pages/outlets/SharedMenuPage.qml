pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One menu for several outlets. What publishing would do shows right above the button that does it.
Page {
    id: page
    required property string restaurantId
    property SharedMenuController sharing: SharedMenuController {
        restaurantId: page.restaurantId
        onStopped: Navigation.pop()
    }
    title: "Shared menu"
    tinted: true
    unsaved: sharing.unsaved
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        above: 10
        below: Space.large
        spacing: 10
        onContentHeightChanged: if (page.sharing.preview.length > 0) contentY = Math.max(0, contentHeight - height)
        SettingsCard {
            visible: !page.sharing.ready
            Label { width: parent.width; wrapMode: Text.Wrap; text: page.sharing.error || "Loading…"; color: page.sharing.error === "" ? Colors.muted : Colors.danger }
            Button { visible: page.sharing.error !== ""; text: "Try again"; onClicked: page.sharing.refresh() }
        }
        SettingsCard {
            visible: page.sharing.ready
            title: "Master menu"
            help: "Edit the menu once, at the master outlet, then publish it. Dishes keep the same ids everywhere, so recipes, transfers and combined reports line up."
            OptionBox {
                enabled: !page.sharing.busy
                options: page.sharing.outlets
                selected: page.sharing.master
                onChanged: outlet => page.sharing.master = outlet
            }
        }
        SettingsCard {
            visible: page.sharing.ready
            title: "Outlets that follow it"
            Box {
                Repeater {
                    model: page.sharing.outlets
                    Pressable {
                        id: outlet
                        required property var modelData
                        readonly property bool on: page.sharing.followers.includes(modelData.value)
                        width: parent?.width ?? 0
                        height: visible ? Math.max(56, name.implicitHeight + 24) : 0
                        visible: modelData.value !== page.sharing.master
                        enabled: !page.sharing.busy
                        text: modelData.text
                        Accessible.role: Accessible.CheckBox
                        Accessible.checked: on
                        onClicked: page.sharing.setFollows(modelData.value, !on)
                        TickMark { x: Space.large; anchors.verticalCenter: parent.verticalCenter; ticked: outlet.on }
                        Label {
                            id: name
                            anchors.verticalCenter: parent.verticalCenter
                            x: 52
                            width: parent.width - x - Space.medium
                            wrapMode: Text.Wrap
                            maximumLineCount: 2
                            text: outlet.text
                            Accessible.ignored: true
                        }
                        FocusRing { shown: outlet.visualFocus; inside: true }
                    }
                }
            }
        }
        SettingsCard {
            visible: page.sharing.ready
            title: "What stays local"
            help: "Always local: whether a dish is on or off, favourites and the kitchen station each dish prints at. Dishes an outlet added itself are never touched."
            Box {
                SwitchRow {
                    enabled: !page.sharing.busy
                    text: "Outlets keep their own prices"
                    help: "Off: every outlet takes the master's prices. New dishes always start at the master's price."
                    value: page.sharing.keepsPrices
                    onChanged: value => page.sharing.keepsPrices = value
                }
                SwitchRow {
                    enabled: !page.sharing.busy
                    text: "Copy stock items for recipes"
                    help: "Stock items the dishes use are created at outlets that lack them (no stock), so bills there take stock too."
                    value: page.sharing.copiesItems
                    onChanged: value => page.sharing.copiesItems = value
                }
            }
        }
        SettingsCard {
            visible: page.sharing.published !== "" || page.sharing.canStop
            Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.sharing.published }
            TextButton { x: -Space.medium; visible: page.sharing.canStop; enabled: !page.sharing.busy; danger: true; text: "Stop sharing the menu"; onClicked: page.sharing.stop() }
        }
        SettingsCard {
            visible: page.sharing.preview.length > 0
            title: "Publishing would"
            DataLines { lines: page.sharing.preview }
        }
    }
    ActionBar {
        id: foot
        visible: page.sharing.ready
        least: Space.page
        Row {
            id: ways
            width: parent.width
            spacing: Space.small
            Button { width: (ways.width - 8) / 2; height: Size.action; enabled: page.sharing.canPublish; text: "Preview"; onClicked: page.sharing.showPreview() }
            Button { width: (ways.width - 8) / 2; main: true; enabled: page.sharing.canPublish; text: page.sharing.busy ? "Working…" : "Publish"; onClicked: page.sharing.publish() }
        }
    }
}
