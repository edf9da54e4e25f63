import QtQuick
import Tillora.Kit
import Tillora.Windows

// A choice that is on or off. The page says which and listens to clicked.
ChoiceButton {
    id: chip
    property bool filter: false          // above a list: small and round
    property int count: -1               // how many a filter lets through
    readonly property color ink: filter ? (chosen ? WinPalette.onAccent : WinPalette.text) : chosen ? WinPalette.successInk : WinPalette.text
    implicitWidth: Math.ceil(implicitContentWidth) + leftPadding + rightPadding
    implicitHeight: Space.control
    topInset: filter ? 2 : 0
    bottomInset: topInset
    horizontalPadding: filter ? 10 : Space.medium
    font: filter ? Type.caption : Type.body
    opacity: enabled ? 1 : 0.4
    Accessible.name: count < 0 ? text : `${text}, ${count}`
    contentItem: ButtonContent {
        icon: chip.icon.name
        label: chip.text
        font: chip.font
        color: chip.ink
        Label {
            visible: chip.count >= 0
            text: chip.count
            font: chip.font
            color: chip.ink
            opacity: 0.75
            Accessible.ignored: true
        }
    }
    background: Rectangle {
        radius: chip.filter ? height / 2 : 4
        color: !chip.chosen ? (chip.filter ? "transparent" : WinPalette.card) : chip.filter ? WinPalette.accent : WinPalette.successFill
        border.width: chip.filter && chip.chosen ? 0 : 1
        border.color: chip.chosen ? WinPalette.accent : WinPalette.strokeStrong
        HoverFill {
            anchors.fill: parent
            radius: parent.radius
            hovered: chip.hovered
            selected: chip.down
        }
        FocusRing { shown: chip.visualFocus; around: parent.radius }
    }
}
