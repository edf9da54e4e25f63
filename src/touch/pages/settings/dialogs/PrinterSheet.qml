pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Asks for one of some printers, or another way to go on. The answer is its `value`.
Sheet {
    id: sheet
    required property var options            // {value, text, help, icon}; perhaps a tag, and the name of the group that begins there
    property string selected
    signal answered(var value)
    padded: false
    Column {
        width: parent.width
        Repeater {
            model: sheet.options
            Column {
                id: option
                required property var modelData
                readonly property bool chosen: modelData.value !== "" && modelData.value === sheet.selected
                width: parent?.width ?? 0
                Caption {
                    x: Space.large
                    width: parent.width - 2 * x
                    visible: text !== ""
                    topPadding: Space.medium
                    bottomPadding: Space.tiny
                    wrapMode: Text.Wrap
                    text: option.modelData.group ?? ""
                }
                Entry {
                    iconName: option.modelData.icon
                    text: option.modelData.text
                    tag: option.modelData.tag ?? ""
                    detail: option.modelData.help
                    leads: false
                    ruled: false
                    Accessible.selected: option.chosen
                    onClicked: {
                        sheet.answered(option.modelData.value)
                        sheet.accept()
                    }
                    Icon { visible: option.chosen; name: Icons.check; size: 22; color: Colors.brand }
                }
            }
        }
    }
}
