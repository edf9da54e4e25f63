import QtQuick
import QtQuick.Templates as T

// What choices share. The page says which one is chosen and listens to clicked. Enter chooses the one that Tab or an arrow has led
// to; what is chosen already leaves Enter to the page, where it may save.
T.AbstractButton {
    id: choice
    property bool chosen: false
    checkable: true
    checked: chosen
    onToggled: checked = Qt.binding(() => chosen)      // what the page says, until it says otherwise
    Keys.onReturnPressed: event => choose(event)
    Keys.onEnterPressed: event => choose(event)

    function choose(event: KeyEvent): void {
        event.accepted = visualFocus && !chosen
        if (event.accepted && !event.isAutoRepeat)
            clicked()
    }
}
