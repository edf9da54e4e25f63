import QtQuick
import Tillora.Windows

// The home of a signed-in person: the navigation pane, and beside it the pages of each place they have been to.
FocusScope {
    id: shell
    property ShellController controller: ShellController {}
    property var paneChoice                            // set once the person has opened or closed the pane
    readonly property Item notices: stacks.stack?.notices ?? null
    readonly property bool compact: paneChoice ?? width < 1100

    focus: true
    Component.onCompleted: {
        WinShellScope.controller = controller
        WinTitleBarSlots.owner = shell
    }
    Component.onDestruction: {
        if (WinShellScope.controller === controller)
            WinShellScope.controller = null
        if (WinTitleBarSlots.owner === shell)
            WinTitleBarSlots.owner = null
    }

    function newBill(): void {
        const isThere = controller.current === "counter"
        if (!isThere)
            controller.go("counter")
        if (controller.current === "counter" && (isThere || stacks.stack.wasLeft))
            stacks.stack.beginAnew()                   // once what is open has been seen to
    }

    Binding {
        target: WinTitleBarSlots
        property: "centre"
        value: shell.controller.isKitchen ? null : searchBox
    }
    Binding {
        target: WinTitleBarSlots
        property: "canGoBack"
        value: stacks.stack?.canGoBack ?? false
    }
    Binding {
        target: WinShellScope
        property: "page"
        value: stacks.stack?.currentItem ?? null
    }
    Connections {
        target: WinTitleBarSlots
        function onBack(): void { stacks.stack.goBack() }
    }
    Connections {
        target: WinShellScope
        function onSwitcherWanted(): void { switcher.open() }
        function onNewBillWanted(): void { shell.newBill() }
        function onOpened(place: string, page: string, properties: var): void {
            shell.controller.go(place)
            if (shell.controller.current === place)
                stacks.stack.open(page, properties)
        }
    }
    Connections {
        target: shell.controller
        function onReturned(): void {
            if (stacks.stack.canGoBack) {
                if (!stacks.stack.mayLeave())
                    return                           // its question has the focus
                stacks.stack.goToFirst()
            }
            stacks.stack.currentItem.forceActiveFocus()
        }
    }

    Component {
        id: searchBox
        ShellSearch { controller: WinShellScope.controller }
    }
    WinNavPane {
        id: pane
        height: parent.height
        visible: shell.controller.ready && !shell.controller.isKitchen
        shell: shell.controller
        compact: shell.compact
        onToggled: shell.paneChoice = !shell.compact
        onSwitcherWanted: switcher.open()
        onNewBillWanted: shell.newBill()
    }
    Item {
        anchors { fill: parent; leftMargin: pane.visible ? pane.width : 0 }
        visible: shell.controller.ready
        clip: true
        Rectangle {                                // its other corners and edges lie outside
            width: parent.width + 8
            height: parent.height + 8
            radius: 8
            color: WinPalette.layer
            border.color: WinPalette.stroke
        }
        PlaceStacks {
            id: stacks
            anchors { fill: parent; leftMargin: 1; topMargin: 1 }
            places: shell.controller.destinations
            current: shell.controller.current
            restaurantId: shell.controller.restaurantId
        }
    }
    ProgressRing {
        anchors.centerIn: parent
        visible: !shell.controller.ready
    }
    RestaurantSwitcher {
        id: switcher
        controller: shell.controller
    }
    Shortcut {
        sequence: "Ctrl+N"
        autoRepeat: false
        enabled: shell.visible && shell.controller.canBill
        onActivated: shell.newBill()
    }
}
