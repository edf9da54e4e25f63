import QtQuick
import Tillora.Touch

// Whether something is added.
Pressable {
    id: box
    property bool ticked: false
    implicitWidth: Size.target
    implicitHeight: Size.target
    Accessible.role: Accessible.CheckBox
    Accessible.checked: ticked
    TickMark { anchors.centerIn: parent; ticked: box.ticked }
    FocusRing { shown: box.visualFocus; inside: true }
}
