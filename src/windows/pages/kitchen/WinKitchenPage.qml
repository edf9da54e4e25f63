pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// What the kitchen has to cook: the stages side by side or, in a narrow window, one at a time.
Item {
    id: page
    required property string restaurantId
    property KitchenController controller: KitchenController { restaurantId: page.restaurantId }
    readonly property var models: [controller.fresh, controller.cooking, controller.done, controller.served]
    readonly property bool wide: width >= 1100
    WinPageHeader {
        id: header
        x: Space.page
        y: Space.large
        width: parent.width - 2 * Space.page
        title: "Kitchen display"
        subtitle: `${page.controller.restaurantName} · screen stays on while this is open`
        CheckBox {
            text: "Takeaway and delivery orders"
            value: page.controller.counterShown
            onChanged: value => page.controller.counterShown = value
        }
        Item { implicitWidth: Space.tiny; implicitHeight: 1 }
        Button {
            visible: page.controller.isOwner
            text: "Add a KDS device"
            icon.name: Icons.add
            onClicked: page.staff.add(true)
        }
        Button {
            id: fullScreen
            text: "Full screen"
            icon.name: Icons.fullScreen
            onClicked: WinFrame.toggleFullScreen(page.Window.window)
            Tip { wanted: fullScreen.hovered; text: "Full screen (F11)" }
        }
        IconButton {
            id: more
            visible: WinShellScope.controller?.isKitchen ?? false
            icon.name: Icons.more
            text: "More"
            onClicked: menu.openAt(more)
            Menu {
                id: menu
                MenuItem {
                    visible: (WinShellScope.controller?.restaurants.length ?? 0) > 1
                    height: visible ? implicitHeight : 0
                    icon.name: Icons.switcher
                    text: "Switch restaurant"
                    onTriggered: WinShellScope.switcherWanted()
                }
                MenuItem {
                    icon.name: Icons.notifications
                    text: "Notifications"
                    onTriggered: (page.T.StackView.view as PageStack).open("WinNotificationsPage", {})
                }
                MenuItem { icon.name: Icons.signOut; text: "Sign out"; onTriggered: WinShellScope.controller.signOut() }
            }
        }
    }
    Item {
        id: filters
        anchors { left: header.left; right: header.right; top: header.bottom; topMargin: Space.medium }
        height: childrenRect.height
        WinSegmented {
            id: station
            bar: false
            visible: page.controller.stations.length > 0
            height: visible ? 38 : 0
            Accessible.name: "Station"
            segments: page.controller.stations
            selected: page.controller.station
            onChanged: value => page.controller.station = value
        }
        WinSegmented {
            id: stages
            y: station.height + (station.visible ? Space.medium : 0)
            visible: !page.wide
            height: visible ? implicitHeight : 0
            width: parent.width
            expand: true
            Accessible.name: "Stage"
            segments: page.controller.stages
            selected: page.controller.stage
            onChanged: value => page.controller.stage = value
        }
        KitchenAlert {
            anchors.right: parent.right
            visible: page.controller.alert !== ""
            message: page.controller.alert
            onClosed: page.controller.closeAlert()
        }
    }
    property StaffController staff: StaffController { restaurantId: page.restaurantId }
    ProgressRing { anchors.centerIn: body; visible: !page.controller.ready }
    Item {
        id: body
        visible: page.controller.ready
        anchors { left: header.left; right: header.right; top: filters.bottom; bottom: cutOff.top; topMargin: Space.large }
        Repeater {
            model: page.wide ? page.models : []
            StageColumn {
                required property int index
                required property var modelData
                x: index * (width + Space.medium)
                width: (body.width - 3 * Space.medium) / 4
                height: body.height
                stage: index
                tickets: modelData
                kitchen: page.controller
            }
        }
        StageGrid {
            anchors.fill: parent
            visible: !page.wide
            stage: page.controller.stage
            tickets: page.wide ? null : page.models[stage]
            kitchen: page.controller
        }
    }
    InfoBar {                                    // at the foot, so that no ticket moves away from the pointer
        id: cutOff
        anchors { left: header.left; right: header.right; bottom: parent.bottom; bottomMargin: visible ? Space.large : 0 }
        visible: message !== ""
        height: visible ? implicitHeight : 0
        tone: Tint.Danger
        message: page.controller.cutOff
    }
}
