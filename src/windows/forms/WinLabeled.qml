import QtQuick
import Tillora.Kit
import Tillora.Windows

// A control as wide as the form, its label above it, and below it what is wrong or else what helps. In a form its `field` knows
// what is wrong.
Column {
    id: labeled
    required property string label
    property string field
    property bool optional: false
    property string error: at.error
    property string help
    default property alias control: place.data
    readonly property FormField at: FormField { control: labeled; name: labeled.field }
    width: parent?.width ?? 0
    spacing: Space.tiny
    onActiveFocusChanged: if (activeFocus) nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason)
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: labeled.optional ? `${labeled.label} (optional)` : labeled.label
        Accessible.ignored: true         // the control has this name
    }
    Column {
        id: place
        width: parent.width
    }
    Caption {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        text: labeled.error || labeled.help
        color: labeled.error === "" ? WinPalette.textSecondary : WinPalette.dangerInk
    }
}
