pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Choices of which any number may hold, such as weekdays. The page keeps them, in the order in which they were chosen.
Flow {
    id: chips
    required property var options            // {value, text}
    required property var selected           // the values that hold
    signal changed(var values)
    width: parent?.width ?? 0
    spacing: Space.small
    Repeater {
        model: chips.options
        Chip {
            required property var modelData
            many: true
            text: modelData.text
            chosen: chips.selected.includes(modelData.value)
            onClicked: chips.changed(chosen ? chips.selected.filter(value => value !== modelData.value) : [...chips.selected, modelData.value])
        }
    }
}
