pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// Any number of choices among some, as chips. The page keeps the values: it gives `selected` and listens to changed.
Flow {
    id: pills
    required property var options        // [{value, text}]
    required property var selected       // their values
    signal changed(var values)
    width: parent?.width ?? 0
    spacing: 6
    Repeater {
        model: pills.options
        Chip {
            required property var modelData
            text: modelData.text
            chosen: pills.selected.includes(modelData.value)
            onClicked: pills.changed(chosen ? pills.selected.filter(value => value !== modelData.value) : [...pills.selected, modelData.value])
        }
    }
}
