import QtQuick
import Tillora.Touch

// A percentage or an amount, with two decimals at the most.
FormText {
    hints: Qt.ImhFormattedNumbersOnly
    validator: RegularExpressionValidator { regularExpression: /^\d{0,9}(\.\d{0,2})?$/ }
}
