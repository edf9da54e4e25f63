import QtQuick
import Tillora.Kit
import Tillora.Touch

// A percentage or an amount, with two decimals at the most.
FormText {
    hints: Qt.ImhFormattedNumbersOnly
    validator: NumberRule {}
}
