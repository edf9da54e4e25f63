pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// How many digits of a PIN are typed, never which.
Row {
    id: dots
    required property int typed
    property int count: Math.max(4, typed)
    property bool wrong: false
    readonly property color ink: wrong ? WinPalette.dangerInk : WinPalette.text
    spacing: Space.large
    Accessible.role: Accessible.StaticText
    Accessible.name: `PIN, ${typed} digits entered`
    Repeater {
        model: dots.count
        Rectangle {
            required property int index
            readonly property bool full: index < dots.typed
            width: 12
            height: 12
            radius: 6
            color: full ? dots.ink : "transparent"
            border.width: 1.5
            border.color: full || dots.wrong ? dots.ink : WinPalette.textTertiary
            Behavior on color { ColorAnimation { duration: Motion.reduced ? 0 : 120 } }
        }
    }
}
