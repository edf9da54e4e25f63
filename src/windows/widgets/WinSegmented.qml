pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// One choice among a few, all in sight. The page keeps the value: it gives `selected` and listens to changed.
Rectangle {
    id: control
    required property var segments       // [{value, text, icon, count}]; one with only an icon still needs its text
    property var selected
    property bool expand: false          // the segments share the whole width
    property bool iconsOnly: false
    property bool compact: false         // in the head of a card
    property bool bar: !iconsOnly && !compact        // marks the chosen one in the accent colour
    signal changed(var value)
    implicitWidth: row.width + 6
    implicitHeight: compact ? 30 : bar ? 38 : 34
    radius: 6
    color: WinPalette.subtle
    border.color: WinPalette.stroke
    opacity: enabled ? 1 : 0.4
    Row {
        id: row
        x: 3
        y: 3
        Keys.forwardTo: [stop]
        OneStop { id: stop; of: row }
        Repeater {
            model: control.segments.length       // they stay when only their texts or counts change
            ChoiceButton {
                id: segment
                required property int index
                readonly property var option: control.segments[index] ?? {text: ""}
                chosen: option.value === control.selected
                width: control.expand ? (control.width - 6) / control.segments.length : implicitWidth
                height: control.height - 6
                implicitWidth: control.iconsOnly ? 30 : Math.ceil(widest.advanceWidth) + (control.compact ? 20 : 28) + (option.count === undefined ? 0 : 36)     // the same when chosen
                text: option.text
                onClicked: control.changed(option.value)
                contentItem: ButtonContent {
                    icon: control.iconsOnly || segment.width >= 96 ? segment.option.icon ?? "" : ""
                    label: control.iconsOnly ? "" : segment.text
                    font: control.compact ? (segment.chosen ? Type.captionStrong : Type.caption) : segment.chosen ? Type.strong : Type.body
                    color: segment.chosen || segment.hovered ? WinPalette.text : WinPalette.textSecondary
                    iconColor: segment.chosen && !control.iconsOnly ? WinPalette.accentText : color
                    WinBadge {
                        visible: segment.option.count !== undefined
                        text: segment.option.count ?? ""
                        tone: segment.chosen ? Tint.Success : Tint.Neutral
                    }
                }
                background: Rectangle {
                    radius: 4
                    color: segment.chosen ? (Theme.dark ? WinPalette.strokeStrong : WinPalette.card) : segment.hovered ? WinPalette.hover : "transparent"
                    border.width: segment.chosen ? 1 : 0
                    border.color: WinPalette.stroke
                    Behavior on color { ColorAnimation { duration: Motion.move } }
                }
                Rectangle {
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 2 }
                    width: 16
                    height: 3
                    radius: 2
                    visible: control.bar && segment.chosen
                    color: WinPalette.accent
                }
                FocusRing { shown: segment.visualFocus }
                TextMetrics {
                    id: widest
                    text: segment.text
                    font: control.compact ? Type.captionStrong : Type.strong
                }
                Tip {
                    text: control.iconsOnly ? segment.text : ""
                    wanted: segment.hovered
                }
            }
        }
    }
}
