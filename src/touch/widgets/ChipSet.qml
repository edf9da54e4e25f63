pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages as Pages
import Tillora.Touch

// Choices of which any number may hold, such as weekdays. The page keeps them, in the order in which they were chosen.
Flow {
    id: chips
    required property var options            // {value, text}
    property string field                    // of the form
    property var selected: at.value ?? []    // the values that hold
    readonly property Pages.FormField at: Pages.FormField { control: chips; name: chips.field }
    signal changed(var values)
    width: parent?.width ?? 0
    spacing: Space.small

    function toggle(value: var): void {
        const next = selected.includes(value) ? selected.filter(other => other !== value) : [...selected, value]
        at.set(next)
        changed(next)
    }

    Repeater {
        model: chips.options
        Chip {
            required property var modelData
            many: true
            text: modelData.text
            chosen: chips.selected.includes(modelData.value)
            onClicked: chips.toggle(modelData.value)
        }
    }
}
