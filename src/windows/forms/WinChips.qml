pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// One choice among some, as chips. The page keeps the value: it gives `selected` and listens to changed.
Flow {
    id: chips
    required property var options        // [{value, text}]
    property var selected
    signal changed(var value)
    width: parent?.width ?? 0
    spacing: 6
    Repeater {
        model: chips.options
        Chip {
            required property var modelData
            text: modelData.text
            chosen: modelData.value === chips.selected
            onClicked: chips.changed(modelData.value)
        }
    }
}
