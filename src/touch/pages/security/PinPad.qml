import QtQuick
import Tillora.Touch

// Where a PIN is typed: its dots, what is wrong with it, and the keys.
FocusScope {
    id: pad
    property alias keyHeight: keys.keyHeight
    readonly property PinEntry entry: PinEntry {
        onOpened: pad.opened()
        onMissed: dots.shake()
    }
    signal opened()
    implicitHeight: column.height
    Column {
        id: column
        width: parent.width
        PinDots {
            id: dots
            anchors.horizontalCenter: parent.horizontalCenter
            typed: pad.entry.typed
            count: pad.entry.dots
            wrong: pad.entry.wrong || pad.entry.waiting
        }
        Label {
            width: parent.width
            height: 2 * lineHeight           // also without a text: nothing below moves
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
            wrapMode: Text.Wrap
            text: pad.entry.message
            color: Colors.danger
            Accessible.role: Accessible.AlertMessage
        }
        NumberPad {
            id: keys
            width: parent.width
            focus: true
            enabled: !pad.entry.waiting
            opacity: enabled ? 1 : 0.4
            onDigit: text => pad.entry.type(text)
            onRemove: pad.entry.backspace()
            onClear: pad.entry.clear()
            onSubmitted: pad.entry.submit()
        }
    }
}
