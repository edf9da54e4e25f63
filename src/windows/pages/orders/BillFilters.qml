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
        required property var choice
        filter: true
        text: choice.text
        count: choice.count ?? -1
        chosen: choice.value === filters.selected
        onClicked: filters.changed(choice.value)
    }

    Repeater {
        model: filters.states.length         // they stay when only their numbers change
        Pill {
            required property int index
            choice: filters.states[index]
        }
    }
    Item {                               // parts the two groups, on one line or on two
        id: between
        readonly property var pills: Array.from(filters.children).filter(child => child !== between && child.width > 0)
        readonly property bool fits: pills.reduce((sum, pill) => sum + pill.width + filters.spacing, 9) <= filters.width
        width: fits ? 9 : filters.width  // a line of its own: asked where others stand, it would move them
        height: fits ? Space.control : 1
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
        Pill {
            required property var modelData
            choice: modelData
        }
    }
}
