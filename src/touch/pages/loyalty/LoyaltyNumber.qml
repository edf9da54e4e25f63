import QtQuick
import Tillora.Touch

// A number of the loyalty settings.
FormText {
    id: number
    property bool whole: false
    hints: number.whole ? Qt.ImhDigitsOnly : Qt.ImhFormattedNumbersOnly
    validator: RegularExpressionValidator { regularExpression: /\d{0,7}(\.\d{0,2})?/ }     // whole ones, too: 7.5 is refused, not made 75
}
