import QtQuick
import Tillora.Windows

// A time of day, typed in any usual way or chosen from the half hours. `value` is in minutes after midnight.
SuggestField {
    id: field
    property bool hours24: false
    implicitWidth: 112
    options: Array.from({length: 48}, (none, i) => ({value: 30 * i, text: ClockText.of(30 * i, hours24)}))
    shown: ClockText.of(value, hours24)
    read: text => ClockText.read(text, value, hours24)
}
