pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// A short code in boxes, which together are one control. It keeps no value: it reports what was typed after the code, and
// the page says what the code is then.
Row {
    id: boxes
    required property string value
    required property string label       // read by screen readers
    property int length: 6
    property int groupAt: -1             // the box before which there is a gap
    property size box: Qt.size(64, 64)
    property int refusals: 0             // one more shakes the boxes
    property real shaken: 0
    signal changed(string text)
    signal submitted()
    signal pasted()
    spacing: Space.small
    opacity: enabled ? 1 : 0.4
    activeFocusOnTab: true
    onRefusalsChanged: if (refusals > 0 && !Motion.reduced) shake.restart()
    Accessible.role: Accessible.EditableText
    Accessible.name: label
    Accessible.focusable: true

    Keys.onPressed: event => {
        const isPaste = event.matches(StandardKey.Paste) || event.key === Qt.Key_V && (event.modifiers & Qt.MetaModifier)
        const isTyped = event.text !== "" && event.text >= " " && !(event.modifiers & (Qt.ControlModifier | Qt.AltModifier | Qt.MetaModifier))
        event.accepted = true
        if (isPaste)
            pasted()
        else if (event.key === Qt.Key_Return || event.key === Qt.Key_Enter)
            submitted()
        else if (event.key === Qt.Key_Backspace)
            changed(value.slice(0, -1))
        else if (event.key === Qt.Key_Delete || event.key === Qt.Key_Escape && value !== "")
            changed("")
        else if (isTyped)
            changed(value + event.text)
        else
            event.accepted = false
    }

    Repeater {
        model: boxes.length
        Item {
            id: place
            required property int index
            readonly property bool whole: boxes.value.length === boxes.length
            readonly property bool next: boxes.activeFocus && index === boxes.value.length
            width: boxes.box.width + (index === boxes.groupAt ? 14 : 0)
            height: boxes.box.height
            Rectangle {
                anchors.right: parent.right
                width: boxes.box.width
                height: parent.height
                radius: 6
                color: place.whole ? WinPalette.successFill : WinPalette.subtle
                border.color: WinPalette.stroke
                Behavior on color { ColorAnimation { duration: Motion.move } }
                Rectangle {
                    anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 3; rightMargin: 3 }
                    height: place.whole || place.next ? 2 : 1
                    color: place.whole || place.next ? WinPalette.accent : WinPalette.textTertiary
                }
                Text {
                    anchors.centerIn: parent
                    text: boxes.value.charAt(place.index)
                    textFormat: Text.PlainText
                    font { family: Type.family; pixelSize: Math.round(boxes.box.height * 0.42); weight: Font.DemiBold }
                    color: place.whole ? WinPalette.accentText : WinPalette.text
                    Accessible.ignored: true
                }
            }
        }
    }
    TapHandler {
        onTapped: boxes.forceActiveFocus()
    }
    transform: Translate { x: 8 * Math.sin(boxes.shaken * 6 * Math.PI) * (1 - boxes.shaken) }
    NumberAnimation {
        id: shake
        target: boxes
        property: "shaken"
        from: 0
        to: 1
        duration: 420
    }
}
