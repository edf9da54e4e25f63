import QtQuick
import QtQuick.Templates as T

// Makes the buttons in `of` one stop of the Tab key, at the chosen one; arrow keys go from one to the next:
//     Row { id: row; Keys.forwardTo: [stop]; OneStop { id: stop; of: row } … }
Item {
    id: stop
    required property Item of
    readonly property var buttons: Array.from(of.children).filter(child => child instanceof T.AbstractButton && child.visible && child.enabled)
    readonly property Item focused: Window.activeFocusItem
    readonly property Item current: buttons.find(button => button === focused) ?? buttons.find(button => button.checked) ?? buttons[0] ?? null
    onCurrentChanged: mark()
    onButtonsChanged: mark()
    Keys.onPressed: event => {
        const at = buttons.indexOf(focused)
        const to = at < 0 ? undefined : {[Qt.Key_Left]: at - 1, [Qt.Key_Right]: at + 1, [Qt.Key_Home]: 0, [Qt.Key_End]: buttons.length - 1,
                                         [Qt.Key_Up]: beyond(-1), [Qt.Key_Down]: beyond(1)}[event.key]
        event.accepted = buttons[to] !== undefined
        if (event.accepted)
            buttons[to].forceActiveFocus(Qt.TabFocusReason)
    }

    function mark(): void {
        const entered = Window.activeFocusItem       // `current` may be about to follow it
        for (const button of buttons)
            button.focusPolicy = button === current || button === entered ? Qt.StrongFocus : Qt.ClickFocus
    }
    function beyond(way: int): int {     // the nearest one of the line above or below
        const far = buttons.filter(button => (button.y - focused.y) * way > 0).sort((a, b) => (a.y - b.y) * way || Math.abs(a.x - focused.x) - Math.abs(b.x - focused.x))
        return buttons.indexOf(far[0])
    }
}
