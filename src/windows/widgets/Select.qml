pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// One of a list. The page keeps the value: it gives `value` and listens to changed. Typed letters go to the entry
// that begins with them.
T.ComboBox {
    id: select
    required property string label       // read by screen readers; shown by what stands around the field
    property var value
    property string placeholderText: "Choose"
    property bool invalid: false
    property string typed
    property bool seeks: false           // letters have chosen: until the pointer moves, rows that come to lie under it mean nothing
    signal changed(var value)
    signal submitted()                   // Enter, with the list closed
    textRole: "text"
    valueRole: "value"
    implicitWidth: 240
    implicitHeight: Space.control
    leftPadding: 10
    rightPadding: 32
    font: Type.body
    opacity: enabled ? 1 : 0.4
    Accessible.name: label
    onActivated: {
        const chosen = currentValue
        show()                           // what the page says, until it says otherwise
        changed(chosen)
    }
    onValueChanged: show()
    onModelChanged: show()               // Qt goes to the first entry
    Component.onCompleted: show()

    function show(): void {
        currentIndex = indexOfValue(value)
    }
    function enter(event: KeyEvent): void {
        event.accepted = !popup.visible
        if (event.accepted && !event.isAutoRepeat)
            submitted()
    }
    function seek(letter: string): bool {
        typed += letter.toLowerCase()
        forget.restart()
        for (let i = 0; i < count; ++i) {
            if (!textAt(i).toLowerCase().startsWith(typed))
                continue
            seeks = popup.visible
            if (!popup.visible)
                changed(valueAt(i))
            else while (highlightedIndex !== i)
                highlightedIndex < i ? incrementCurrentIndex() : decrementCurrentIndex()
            return true
        }
        return false
    }
    Keys.onPressed: event => event.accepted = event.text > " " && seek(event.text)
    Keys.onReturnPressed: event => enter(event)
    Keys.onEnterPressed: event => enter(event)
    Timer {
        id: forget
        interval: 1000
        onTriggered: select.typed = ""
    }

    contentItem: Label {
        text: select.currentIndex < 0 ? select.placeholderText : select.displayText
        color: select.currentIndex < 0 ? WinPalette.textSecondary : WinPalette.text
    }
    indicator: Icon {
        x: select.width - width - 10
        y: (select.height - height) / 2
        size: 12
        name: Icons.chevronDown
        color: WinPalette.textSecondary
    }
    background: FieldBox {
        focused: select.popup.visible
        invalid: select.invalid
        hovered: select.hovered
        FocusRing { shown: select.visualFocus }
    }
    delegate: T.ItemDelegate {
        id: entry
        required property int index
        width: ListView.view?.width ?? 0
        implicitHeight: 36
        text: select.textAt(index)
        hoverEnabled: !select.seeks
        highlighted: select.highlightedIndex === index
        leftPadding: Space.medium
        rightPadding: Space.medium
        contentItem: Label {
            text: entry.text
            font: entry.index === select.currentIndex ? Type.strong : Type.body
        }
        background: ChoiceFill {
            chosen: entry.index === select.currentIndex
            hovered: entry.highlighted
        }
    }
    popup: T.Popup {
        y: select.height + Space.tiny
        width: select.width
        implicitHeight: Math.min(select.count, 9.5) * 36 + 2 * padding
        padding: Space.tiny
        margins: Space.small             // stays inside the window
        background: Flyout {}
        contentItem: ListView {
            clip: true
            model: select.delegateModel
            currentIndex: select.highlightedIndex
            highlightMoveDuration: 0
            boundsBehavior: Flickable.StopAtBounds
            T.ScrollBar.vertical: ScrollBar {}
            HoverHandler {
                property point last
                blocking: false
                onPointChanged: {
                    if (point.scenePosition.x !== last.x || point.scenePosition.y !== last.y)
                        select.seeks = false
                    last = point.scenePosition
                }
            }
        }
    }
}
