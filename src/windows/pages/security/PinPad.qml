import QtQuick
import Tillora.Windows

// Where a PIN is typed: its dots, what is wrong with it, and keys for those without a keyboard.
FocusScope {
    id: pad
    property bool brief: false               // a miss is only "Wrong PIN"
    readonly property PinEntry entry: PinEntry { onOpened: pad.opened() }
    signal opened()
    implicitHeight: column.height
    Keys.onPressed: event => {
        event.accepted = true
        if (/^[0-9]$/.test(event.text))
            entry.type(event.text)
        else if (event.key === Qt.Key_Backspace)
            entry.backspace()
        else if (event.key === Qt.Key_Delete || (event.key === Qt.Key_Escape && entry.typed > 0))
            entry.clear()
        else if ((event.key === Qt.Key_Return || event.key === Qt.Key_Enter) && !event.isAutoRepeat)
            entry.submit()
        else
            event.accepted = false
    }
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
            height: 36                       // also without a text: nothing below moves
            horizontalAlignment: Text.AlignHCenter
            text: pad.brief && !pad.entry.waiting ? (pad.entry.wrong ? "Wrong PIN" : "") : pad.entry.message
            font: Type.captionStrong
            color: WinPalette.dangerInk
            Accessible.role: Accessible.AlertMessage
        }
        KeyPad {
            width: parent.width
            enabled: !pad.entry.waiting
            opacity: enabled ? 1 : 0.4
            canFinish: pad.entry.typed >= 4
            onDigit: digit => pad.entry.type(digit)
            onDeleted: pad.entry.backspace()
            onDone: pad.entry.submit()
        }
    }
}
