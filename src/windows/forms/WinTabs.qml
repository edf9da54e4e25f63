pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// The parts of a page, above a line or, with `inHead`, as a part of its head. The page keeps the value: it gives `selected` and
// listens to changed.
Item {
    id: strip
    required property var tabs           // [{value, text}]
    property var selected
    property bool inHead: false
    signal changed(var value)
    width: inHead ? implicitWidth : parent?.width ?? 0
    implicitWidth: (inHead ? row.whole : row.implicitWidth) - 12
    implicitHeight: row.height + (inHead ? 0 : 1)
    Divider {
        anchors.bottom: parent.bottom
        width: parent.width
        visible: !strip.inHead
    }
    Flow {
        id: row
        readonly property real whole: {  // of all on one line
            let sum = 0
            for (let i = 0; i < children.length; ++i)
                sum += children[i].implicitWidth
            return sum
        }
        x: strip.inHead ? 0 : -12        // the first name stands at the edge, or the last one ends there
        width: parent.width + 12
        Keys.forwardTo: [stop]
        OneStop { id: stop; of: row }
        Repeater {
            model: strip.tabs.length         // they stay when only their texts change
            TabButton {
                required property int index
                readonly property var tab: strip.tabs[index] ?? {text: ""}
                bar: strip.inHead ? 16 : 24
                text: tab.text
                chosen: tab.value === strip.selected
                onClicked: strip.changed(tab.value)
            }
        }
    }
}
