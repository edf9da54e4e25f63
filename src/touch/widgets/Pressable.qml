import QtQuick
import QtQuick.Templates as T

// What a finger can press. Only a keyboard gives it the focus, so that a text field keeps it while somebody scrolls.
T.AbstractButton {
    focusPolicy: Qt.TabFocus
    Accessible.name: text
}
