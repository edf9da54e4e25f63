import QtQuick
import Tillora.Touch

// A number of the loyalty settings.
FormText {
    id: number
    property bool whole: false
    hints: number.whole ? Qt.ImhDigitsOnly : Qt.ImhFormattedNumbersOnly
    validator: RegularExpressionValidator { regularExpression: number.whole ? /\d{0,7}/ : /\d{0,7}(\.\d{0,2})?/ }
}
