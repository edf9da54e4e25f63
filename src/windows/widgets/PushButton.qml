import QtQuick
import QtQuick.Templates as T

// What all buttons share: Enter presses the one that Tab has led to. After a click it belongs to the page, where it may save the bill.
T.Button {
    id: button
    Keys.onReturnPressed: event => press(event)
    Keys.onEnterPressed: event => press(event)

    function press(event: KeyEvent): void {
        event.accepted = visualFocus
        if (visualFocus && !event.isAutoRepeat)
            clicked()
    }
}
