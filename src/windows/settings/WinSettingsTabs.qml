pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// The parts of a settings page. The page keeps which one shows.
Flow {
    id: strip
    required property var labels
    property int index: 0
    signal changed(int index)
    spacing: 2
    Keys.forwardTo: [stop]
    OneStop { id: stop; of: strip }
    Repeater {
        model: strip.labels
        TabButton {
            required property string modelData
            required property int index
            text: modelData
            chosen: index === strip.index
            onClicked: strip.changed(index)
        }
    }
}
