pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// Names and amounts, one below the other.
Column {
    id: facts
    required property var rows           // {label, value}
    width: parent?.width ?? 0
    Repeater {
        model: facts.rows
        WinKeyValue {
            required property var modelData
            width: facts.width
            label: modelData.label
            value: modelData.value
        }
    }
}
