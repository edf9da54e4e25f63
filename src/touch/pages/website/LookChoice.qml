import QtQuick
import Tillora.Kit
import Tillora.Touch

// One of several looks, with its picture.
Pressable {
    id: choice
    property bool chosen: false
    Accessible.role: Accessible.RadioButton
    Accessible.checked: chosen
    background: Rectangle { radius: 8; color: "transparent"; border.width: choice.chosen ? 2.5 : 1; border.color: choice.chosen ? Colors.ink : Colors.line }
    FocusRing { shown: choice.visualFocus; around: 8 }
}
