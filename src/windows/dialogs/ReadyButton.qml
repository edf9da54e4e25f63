import QtQuick
import Tillora.Windows

// An answer that takes one click, or Enter for whoever has gone to it with Tab.
Button {
    width: Math.min(implicitWidth, parent?.width ?? 0)
    Keys.onReturnPressed: event => choose(event)
    Keys.onEnterPressed: event => choose(event)

    function choose(event: KeyEvent): void {
        event.accepted = visualFocus
        if (visualFocus && !event.isAutoRepeat)
            clicked()
    }
}
