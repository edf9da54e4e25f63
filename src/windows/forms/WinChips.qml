pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// One choice among some or, with `several`, any number of them. The page keeps the value: it gives `selected` and listens to
// changed; in a form it may just name the `field`.
Flow {
    id: chips
    required property var options        // [{value, text, count}]
    property string field
    property var selected: at.value      // with `several`: a list of values
    property bool several: false
    property bool filters: false         // above a list
    readonly property FormField at: FormField { control: chips; name: chips.field }
    signal changed(var value)
    width: parent?.width ?? 0
    spacing: 6
    Keys.forwardTo: [stop]
    onActiveFocusChanged: if (activeFocus) stop.current?.forceActiveFocus(Qt.TabFocusReason)

    function has(value: var): bool {
        return several ? selected.includes(value) : value === selected
    }
    function take(value: var): void {
        const next = !several ? value : has(value) ? selected.filter(other => other !== value) : [...selected, value]
        at.set(next)
        changed(next)
    }

    OneStop { id: stop; of: chips }
    Repeater {
        model: chips.options.length      // they stay when only their texts or counts change
        Chip {
            required property int index
            readonly property var option: chips.options[index] ?? {text: ""}
            text: option.text
            count: option.count ?? -1
            filter: chips.filters
            chosen: chips.has(option.value)
            onClicked: chips.take(option.value)
        }
    }
}
