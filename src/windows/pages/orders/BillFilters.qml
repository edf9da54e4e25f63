pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Which bills of the day show: by how they stand or by what kind they are.
Flow {
    id: filters
    required property var states         // [{value, text, count}]
    required property var kinds          // [{value, text}]
    required property int selected
    signal changed(int value)
    spacing: 6
    Keys.forwardTo: [stop]
    OneStop { id: stop; of: filters }

    component Pill: Chip {
        required property var modelData
        filter: true
        text: modelData.text
        count: modelData.count ?? -1
        chosen: modelData.value === filters.selected
        onClicked: filters.changed(modelData.value)
    }

    Repeater {
        model: filters.states
        Pill {}
    }
    Item {
        width: 9
        height: Space.control
        Divider {
            anchors.centerIn: parent
            vertical: true
            height: 20
            color: WinPalette.strokeStrong
        }
    }
    Repeater {
        model: filters.kinds
        Pill {}
    }
}
