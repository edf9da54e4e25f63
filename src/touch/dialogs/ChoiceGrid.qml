pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Numbers of which one holds, all in sight.
Column {
    id: choices
    required property string label
    required property var values
    required property int selected
    property int digits: 1
    signal picked(int value)
    width: parent?.width ?? 0
    topPadding: Space.medium
    spacing: 6
    Caption { text: choices.label }
    Grid {
        id: grid
        width: parent.width
        columns: 6
        spacing: 6
        Repeater {
            model: choices.values
            Pressable {
                id: choice
                required property int modelData
                readonly property bool chosen: modelData === choices.selected
                width: (grid.width - 5 * grid.spacing) / 6
                height: Size.target
                text: String(modelData).padStart(choices.digits, "0")
                Accessible.role: Accessible.RadioButton
                Accessible.name: `${choices.label} ${text}`
                Accessible.checked: chosen
                onClicked: choices.picked(modelData)
                background: Rectangle {
                    radius: Size.radius
                    color: choice.chosen ? Colors.action : choice.down ? Colors.line : Colors.fill
                }
                contentItem: Label {
                    horizontalAlignment: Text.AlignHCenter
                    text: choice.text
                    font: choice.chosen ? Type.strong : Type.body
                    color: choice.chosen ? "white" : Colors.ink
                    Accessible.ignored: true
                }
                FocusRing { shown: choice.visualFocus }
            }
        }
    }
}
