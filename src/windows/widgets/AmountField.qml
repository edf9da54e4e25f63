import QtQuick
import Tillora.Kit
import Tillora.Windows

// A typed amount or quantity: nothing but digits and one point gets in, which may be typed as a comma. The page keeps the value: it gives `text` and
// listens to changed.
TextField {
    id: field
    property int digits: 9               // before the point
    property int decimals: 2
    signal changed(string text)
    inputMethodHints: Qt.ImhFormattedNumbersOnly
    onTextEdited: {
        const typed = rule.read(text), number = numberIn(typed)
        const before = numberIn(typed.slice(0, Math.max(0, cursorPosition + typed.length - text.length))).length
        if (number !== text) {           // not by an assignment: `text` may be bound
            remove(0, length)
            insert(0, number)
            cursorPosition = before
        }
        changed(number)
    }

    function numberIn(typed: string): string {           // 7.5 stays so for who saves to refuse it where numbers are whole: 75 is not what was typed
        return typed.replace(/ /g, "").match(new RegExp(`^\\d{0,${digits}}(\\.\\d{0,${decimals || 2}})?`))[0]
    }
    NumberRule { id: rule }
    function press(key: string): void {      // of a keypad; "" takes the last one back
        const kept = selectedText === text ? "" : text
        const typed = key === "" ? kept.slice(0, -1) : kept + key
        if (numberIn(typed) === typed)
            changed(typed)
    }
}
