pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// A short code, a box for each character. One more refusal shakes them.
Row {
    id: boxes
    required property string value
    property int length: 6
    property int groupAt: -1                 // before this one there is a gap
    property int refusals: 0
    property bool waits: true                // for the next character
    property real shaken: 0
    readonly property bool whole: value.length === length
    readonly property int gap: groupAt < 0 ? 0 : 8
    spacing: 8
    onRefusalsChanged: if (refusals > 0 && !Motion.reduced) shake.restart()
    Repeater {
        model: boxes.length
        Item {
            id: place
            required property int index
            readonly property bool isNext: boxes.waits && index === boxes.value.length
            readonly property string character: boxes.value.charAt(index)
            width: box.width + (index === boxes.groupAt ? boxes.gap : 0)
            height: Math.max(Window.height < 700 ? 50 : 56, letter.height + 16)
            onCharacterChanged: if (character !== "" && !Motion.reduced) pop.restart()
            Rectangle {
                id: box
                anchors.right: parent.right
                width: (boxes.width - boxes.gap - (boxes.length - 1) * boxes.spacing) / boxes.length
                height: parent.height
                radius: Size.radius
                color: boxes.whole ? Colors.brandSoft : place.isNext ? Colors.raised : Colors.fill
                border.width: boxes.whole || place.isNext ? 1.5 : 0
                border.color: Colors.focus
                Label {
                    id: letter
                    anchors.centerIn: parent
                    text: place.character
                    font: Type.make(24, Font.Bold)
                    color: boxes.whole ? Colors.brandInk : Colors.ink
                    Accessible.ignored: true
                    NumberAnimation { id: pop; target: letter; property: "scale"; from: 0.6; to: 1; duration: 140; easing.type: Easing.OutBack }
                }
            }
        }
    }
    transform: Translate { x: 8 * Math.sin(boxes.shaken * 6 * Math.PI) * (1 - boxes.shaken) }
    NumberAnimation { id: shake; target: boxes; property: "shaken"; from: 0; to: 1; duration: 420 }
}
