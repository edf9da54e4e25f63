import QtQuick
import Tillora.Kit
import Tillora.Windows

// The way back at the top of a card; its text lines up with what stands below.
Button {
    property string hint                 // what going back is good for
    x: -Space.medium
    quiet: true
    icon.name: Icons.back
    text: "Back"
    Tip {
        text: parent.hint
        wanted: text !== "" && (parent.hovered || parent.visualFocus)
    }
}
