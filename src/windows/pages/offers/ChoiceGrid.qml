pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Choices with a line of help each, as many side by side as fit.
Flow {
    id: grid
    required property var options        // [{value, text, help}]
    required property string field
    property int least: 180              // width of each
    readonly property FormField at: FormField { control: grid; name: grid.field }
    readonly property int columns: Math.max(1, Math.floor((width + spacing) / (least + spacing)))
    width: parent?.width ?? 0
    spacing: Space.small
    Keys.forwardTo: [stop]
    OneStop { id: stop; of: grid }
    Repeater {
        model: grid.options
        WinChoice {
            required property var modelData
            required property int index
            readonly property int line: Math.floor(index / grid.columns)
            width: Math.floor((grid.width - (grid.columns - 1) * grid.spacing) / grid.columns)
            height: Math.max(implicitHeight, ...stop.buttons.filter(other => other.line === line).map(other => other.implicitHeight))
            text: modelData.text
            help: modelData.help
            chosen: modelData.value === grid.at.value
            onClicked: grid.at.set(modelData.value)
        }
    }
}
