import QtQuick
import Tillora.Touch

// The border around typed text.
Rectangle {
    required property bool focused
    required property bool invalid
    radius: Size.radius
    color: Colors.raised
    border.width: 1.5
    border.color: invalid ? Colors.alarm : focused ? Colors.focus : Colors.edge
}
