pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// The parts of a page, above a line. The page keeps the value: it gives `selected` and listens to changed.
Item {
    id: strip
    required property var tabs           // [{value, text}]
    property var selected
    signal changed(var value)
    width: parent?.width ?? 0
    implicitHeight: row.height + 1
    Divider {
        anchors.bottom: parent.bottom
        width: parent.width
    }
    Flow {
        id: row
        x: -12                           // the first name stands at the edge
        width: parent.width + 12
        Repeater {
            model: strip.tabs
            TabButton {
                required property var modelData
                bar: 24
                text: modelData.text
                chosen: modelData.value === strip.selected
                onClicked: strip.changed(modelData.value)
            }
        }
    }
}
