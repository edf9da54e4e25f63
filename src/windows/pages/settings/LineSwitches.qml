pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// Lines of the slip that shows, each of which can be left out.
Column {
    id: switches
    required property BillingSettingsController controller
    required property var lines          // [{line, title, hint}]
    width: parent?.width ?? 0
    Repeater {
        model: switches.lines
        WinToggleTile {
            required property var modelData
            compact: true
            title: modelData.title
            subtitle: modelData.hint ?? ""
            value: switches.controller.lines.includes(modelData.line)
            onChanged: value => switches.controller.showLine(modelData.line, value)
        }
    }
}
