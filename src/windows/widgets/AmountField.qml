import QtQuick
import Tillora.Windows

// A typed amount or quantity: nothing but digits and one point gets in. The page keeps the value: it gives `text` and
// listens to changed.
TextField {
    id: field
    property int decimals: 2
    signal changed(string text)
    inputMethodHints: Qt.ImhFormattedNumbersOnly
    onTextEdited: {
        const kept = text.replace(/[, ]/g, "").match(new RegExp(`^\\d{0,9}(\\.\\d{0,${decimals}})?`))[0]
        if (kept !== text) {             // not by an assignment: `text` may be bound
            remove(0, length)
            insert(0, kept)
        }
        changed(kept)
    }
}
