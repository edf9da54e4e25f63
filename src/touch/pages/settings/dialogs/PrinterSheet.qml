pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Asks for one of the printers, or another way to go on. The answer is its `value`.
Sheet {
    id: sheet
    required property var options            // {value, text, help, icon}
    property string selected
    signal answered(var value)
    padded: false
    Column {
        width: parent.width
        Repeater {
            model: sheet.options
            Entry {
                id: option
                required property var modelData
                readonly property bool chosen: modelData.value !== "" && modelData.value === sheet.selected
                iconName: modelData.icon
                text: modelData.text
                detail: modelData.help
                leads: false
                ruled: false
                Accessible.selected: chosen
                onClicked: {
                    sheet.answered(modelData.value)
                    sheet.accept()
                }
                Icon { visible: option.chosen; name: Icons.check; size: 22; color: Colors.brand }
            }
        }
    }
}
