import QtQuick
import Tillora.Kit
import Tillora.Touch

// A number of the loyalty settings.
FormText {
    id: number
    property bool whole: false
    hints: number.whole ? Qt.ImhDigitsOnly : Qt.ImhFormattedNumbersOnly
    validator: NumberRule { digits: 7 }     // whole ones, too: 7.5 is refused, not made 75
}
