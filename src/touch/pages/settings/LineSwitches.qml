pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Pages
import Tillora.Touch

// Lines of the bill or KOT, which print or don't.
Box {
    id: box
    required property BillingSettingsController controller
    required property var switches             // {line, text, help}
    Repeater {
        model: box.switches
        SwitchRow {
            required property var modelData
            text: modelData.text
            help: modelData.help ?? ""
            value: box.controller.lines.includes(modelData.line)
            onChanged: value => box.controller.showLine(modelData.line, value)
        }
    }
}
