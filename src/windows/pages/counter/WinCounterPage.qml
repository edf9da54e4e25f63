import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The page at which a cashier sells: the dishes, and the open bill beside or below them.
BarcodeListener {
    id: page
    required property string restaurantId
    property var start                   // which bill to open; without it a new one
    readonly property Item notices: (panes.item as CounterPanes)?.menuPane ?? null      // never over the buttons of the bill
    readonly property PageStack stack: T.StackView.view as PageStack
    enabled: controller.isOpen           // not where the restaurant has just left the account
    property CounterController controller: CounterController {
        restaurantId: page.restaurantId
        start: page.start
        onLeft: page.stack.leave()
        onStayed: page.stack.beginsAnew = false
        onFinished: home => page.finish(home)
        onResumed: (start, instead) => {
            const stack = page.stack
            if (instead)
                stack.leave()
            stack.open("WinCounterPage", {start})
        }
    }

    function mayLeave(): bool {
        controller.leave()               // goes once the bill has been seen to
        return false
    }
    function save(event: KeyEvent): void {       // text fields keep Enter; a held key saves once
        if (!event.isAutoRepeat && !(event.modifiers & ~Qt.KeypadModifier))
            controller.saveByEnter()
    }
    function find(): void { (panes.item as CounterPanes).find() }
    function finish(home: bool): void {
        stack.pop(page, T.StackView.Immediate)       // whatever is open over it
        if (!stack.canGoBack)
            controller.startNext()
        else if (home)
            stack.goToFirst()
        else
            stack.leave()
    }

    onVisibleChanged: {
        if (visible) {
            forceActiveFocus()
            controller.comeBack()
        }
    }
    onScanned: code => controller.scanned(code)
    Keys.priority: Keys.AfterItem
    Keys.onReturnPressed: event => save(event)
    Keys.onEnterPressed: event => save(event)
    Keys.onEscapePressed: controller.menu.find("")

    Loader {
        id: panes
        anchors.fill: parent
        focus: true
        active: page.controller.isOpen
        sourceComponent: CounterPanes { controller: (parent.parent as WinCounterPage).controller }
    }
}
