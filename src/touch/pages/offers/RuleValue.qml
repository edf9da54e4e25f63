import QtQuick
import Tillora.Touch

// A percentage or an amount of a rule.
FormText {
    hints: Qt.ImhFormattedNumbersOnly
    validator: RegularExpressionValidator { regularExpression: /\d{0,7}(\.\d{0,2})?/ }
}
