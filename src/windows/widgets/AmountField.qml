import QtQuick
import Tillora.Windows

// A typed amount or quantity: nothing but digits and one point gets in. The page keeps the value: it gives `text` and
// listens to changed.
TextField {
    id: field
    property int digits: 9               // before the point
    property int decimals: 2
    signal changed(string text)
    inputMethodHints: Qt.ImhFormattedNumbersOnly
    onTextEdited: {
        const number = numberIn(text), before = numberIn(text.slice(0, cursorPosition)).length
        if (number !== text) {           // not by an assignment: `text` may be bound
            remove(0, length)
            insert(0, number)
            cursorPosition = before
        }
        changed(number)
    }

    function numberIn(typed: string): string {           // 7.5 stays so for who saves to refuse it where numbers are whole: 75 is not what was typed
        return typed.replace(/[, ]/g, "").match(new RegExp(`^\\d{0,${digits}}(\\.\\d{0,${decimals || 2}})?`))[0]
    }
    function press(key: string): void {      // of a keypad; "" takes the last one back
        const typed = key === "" ? text.slice(0, -1) : text + key
        if (numberIn(typed) === typed)
            changed(typed)
    }
}
