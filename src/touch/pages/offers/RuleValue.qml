import QtQuick
import Tillora.Kit
import Tillora.Touch

// A percentage or an amount of a rule.
FormText {
    hints: Qt.ImhFormattedNumbersOnly
    validator: NumberRule { digits: 7 }
}
