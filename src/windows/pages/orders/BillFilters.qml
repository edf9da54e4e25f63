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
    Item {                               // parts the two groups, on one line or on two
        id: between
        readonly property var pills: Array.from(filters.children).filter(child => child !== between && child.width > 0)
        readonly property Item last: pills[filters.states.length - 1] ?? null
        readonly property bool fits: pills.reduce((sum, pill) => sum + pill.width + filters.spacing, 9) <= filters.width
        width: fits || !last ? 9 : Math.max(0, filters.width - last.x - last.width - filters.spacing)
        height: Space.control
        Divider {
            anchors.centerIn: parent
            visible: between.fits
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
