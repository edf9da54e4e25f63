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
    // Who types a dish without going to the search means it all the same: Enter must not save the bill without that dish. A moment
    // later it is clear that no scanner types.
    property string typed
    readonly property Timer pause: Timer { interval: 80; onTriggered: page.search() }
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
    function search(): void {
        const text = typed.trim()
        typed = ""
        pause.stop()
        if (text !== "" && visible && OpenDialogs.count === 0)        // else something has come up meanwhile
            (panes.item as CounterPanes).findText(text)
    }
    function save(event: KeyEvent): void {       // text fields keep Enter; a held key saves once
        if (pause.running) {
            search()
            controller.submitSearch()
        } else if (!event.isAutoRepeat && !(event.modifiers & ~Qt.KeypadModifier)) {
            controller.saveByEnter()
        }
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
    onScanned: code => {
        typed = ""
        pause.stop()
        controller.scanned(code)
    }
    Keys.priority: Keys.AfterItem
    Keys.onPressed: event => {
        if (event.text >= " " && event.text !== "\x7f") {
            typed += event.text
            pause.restart()
        }
    }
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
