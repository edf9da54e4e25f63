import QtQuick
import Tillora.Touch

// A labelled amount: nothing but digits, commas and one point gets in. Used like FormText.
FormText {
    hints: Qt.ImhFormattedNumbersOnly
    validator: RegularExpressionValidator { regularExpression: /^[\d,]*(\.\d{0,2})?$/ }
}
